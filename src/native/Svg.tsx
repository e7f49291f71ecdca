import type { SVGProps } from 'react';

/** Vector drawings under the names that they have on every platform. */
export const Svg = (props: SVGProps<SVGSVGElement>) => (
  <svg aria-hidden="true" fill="none" style={KEEPS_ITS_SIZE} {...props} />
);
export const Path = (props: SVGProps<SVGPathElement>) => <path {...props} />;
export const Rect = (props: SVGProps<SVGRectElement>) => <rect {...props} />;
export const SvgText = (props: SVGProps<SVGTextElement>) => <text {...props} />;

/** Also beside a long text. */
const KEEPS_ITS_SIZE = { flexShrink: 0 };
