/** The units of a picture that starts each with 00 00 01. */
export function splitUnits(data: Uint8Array): Uint8Array[] {
  const units: Uint8Array[] = [];
  let start = -1;
  for (let i = 2; i < data.length; i++) {
    // No byte above 1 can belong to 00 00 01, so with the loop's own step the search moves on by
    // three.
    if (data[i]! > 1) i += 2;
    else if (data[i] === 1 && data[i - 1] === 0 && data[i - 2] === 0) {
      // Stops before 00 00 01. Where four bytes 00 00 00 01 separate two units, the extra zero is
      // left at the end and cut off as padding.
      if (start >= 0) units.push(withoutPadding(data.subarray(start, i - 2)));
      start = i + 1;
      i += 2;
    }
  }
  // The last unit has no successor to end it. Without any 00 00 01, start is still -1 and the list
  // stays empty.
  if (start >= 0) units.push(withoutPadding(data.subarray(start)));
  return units.filter((unit) => unit.length > 0);
}

function withoutPadding(unit: Uint8Array) {
  let end = unit.length;
  while (end > 0 && unit[end - 1] === 0) end -= 1;
  return unit.subarray(0, end);
}

/** As MP4 has them, each after its length. */
export function joinUnits(units: readonly Uint8Array[]): Uint8Array {
  const joined = new Uint8Array(units.reduce((sum, { length }) => sum + 4 + length, 0));
  const view = new DataView(joined.buffer);
  let at = 0;
  for (const unit of units) {
    view.setUint32(at, unit.length);
    joined.set(unit, at + 4);
    at += 4 + unit.length;
  }
  return joined;
}

export function unitsOf(joined: Uint8Array): Uint8Array[] {
  // The offset matters because joined may be a view into the middle of a larger buffer.
  const view = new DataView(joined.buffer, joined.byteOffset);
  const units = [];
  for (let at = 0; at + 4 <= joined.length; ) {
    const end = at + 4 + view.getUint32(at);
    units.push(joined.subarray(at + 4, end));
    at = end;
  }
  return units;
}

/** Within a unit, 00 00 is followed by 03 wherever it could be taken for the start of another. */
export function unescapeUnit(unit: Uint8Array): Uint8Array {
  const plain = new Uint8Array(unit.length);
  let length = 0;
  let from = 0;
  for (let i = 2; i < unit.length; i++) {
    if (unit[i]! > 3) i += 2;
    else if (unit[i] === 3 && unit[i - 1] === 0 && unit[i - 2] === 0) {
      // Copies up to the 03 and leaves it out: 00 00 03 01 becomes 00 00 01.
      plain.set(unit.subarray(from, i), length);
      length += i - from;
      from = i + 1;
      i += 2;
    }
  }
  plain.set(unit.subarray(from), length);
  return plain.subarray(0, length + unit.length - from);
}

export function escapeUnit(plain: Uint8Array): Uint8Array {
  // Zeros alone grow the most, by one byte for every two: four become 00 00 03 00 00.
  const escaped = new Uint8Array(Math.ceil(plain.length * 1.5) + 1);
  let length = 0;
  let zeros = 0;
  for (const byte of plain) {
    if (zeros === 2 && byte <= 3) {
      escaped[length++] = 3;
      // The count starts over after the 03, so it never passes 2.
      zeros = 0;
    }
    escaped[length++] = byte;
    zeros = byte === 0 ? zeros + 1 : 0;
  }
  return escaped.subarray(0, length);
}
