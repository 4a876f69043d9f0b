# one-processor.py SYSTEM LIBRARY...: a library for several processors holds a whole one for each. What stays is the one for this system.
import struct
import sys

PROCESSORS = {"osx-x64": 0x01000007, "osx-arm64": 0x0100000C}
SEVERAL = 0xCAFEBABE

for name in sys.argv[2:]:
    with open(name, "rb") as file:
        library = file.read()
    kind, count = struct.unpack_from(">II", library)
    if kind != SEVERAL:
        continue
    for each in range(count):
        processor, _, start, length, _ = struct.unpack_from(">5I", library, 8 + 20 * each)
        if processor == PROCESSORS[sys.argv[1]]:
            with open(name, "wb") as file:
                file.write(library[start:start + length])
