# Whatever the older alphabets of the Far East write with two bytes: some 20,000 letters that people there really use.
usual = set()
for first in range(0x81, 0xFF):
    for second in range(0x40, 0xFF):
        for alphabet in ("gb2312", "big5", "shift_jis", "euc_kr"):
            usual.update(bytes([first, second]).decode(alphabet, "ignore"))
print("".join(sorted(usual)))
