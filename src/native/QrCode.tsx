import encodeQR from 'qr';
import { useMemo } from 'react';
import { Path, Rect, Svg } from './Svg';

/** Black on white with its quiet border, as scanners want it. A text that is too long for one draws nothing. */
export function QrCode({ text, size }: { text: string; size: number }) {
  const modules = useMemo(() => encode(text), [text]);
  if (!modules) return null;
  const side = modules.length;
  const dark = modules.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : [])));
  return (
    <Svg width={size} height={size} viewBox={`0 0 ${side} ${side}`} shapeRendering="crispEdges">
      <Rect width={side} height={side} fill="#FFFFFF" />
      <Path d={dark.join('')} fill="#000000" />
    </Svg>
  );
}

function encode(text: string): boolean[][] | null {
  try {
    return encodeQR(text, 'raw', { border: 2 });
  } catch {
    return null;
  }
}
