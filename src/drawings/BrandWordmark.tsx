import { theme } from '@/app/theme';
import { brandInfo } from '@/brand';
import { Path, Rect, Svg, SvgText } from '@/native/Svg';

const ASPECT = 4.466;

type BrandWordmarkProps = {
  height: number;
  /** Of the name; the mark is always in the brand's own. */
  color: string;
};

/** The logo: the mark, and the name standing on the mark's baseline. */
export function BrandWordmark({ height, color }: BrandWordmarkProps) {
  const { accent } = theme.colors;
  return (
    <Svg width={height * ASPECT} height={height} viewBox="-4 -190 1078.2 241.4">
      <Rect x="7.2" y="-136.8" width="189.6" height="136.8" rx="21.2" stroke={accent} strokeWidth="14.4" />
      <Path
        fill={accent}
        d="M87.1-88c0-9 7.6-13 15-8.7l31 18.2c7.2 4.2 7.2 15 0 19.2l-31 18.2c-7.4 4.3-15 .3-15-8.7Z"
      />
      <Rect x="62.2" y="20.2" width="79.6" height="10.8" rx="5.4" fill={accent} />
      <SvgText
        x="256"
        y="0"
        fill={color}
        fontFamily={theme.fonts.display}
        fontWeight="800"
        fontSize="232"
        textLength="798"
        lengthAdjust="spacingAndGlyphs"
      >
        {brandInfo.displayName.toLowerCase()}
      </SvgText>
    </Svg>
  );
}
