import { type StyleProp, Text, type TextStyle } from 'react-native';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { useFineNow } from '@/app/clocks';
import { countdownText } from '@/data/clockText';
import { isCountedDown } from '@/data/sports/scoreLine';
import { colors, text } from '@/phone/ui/theme';

type CountdownProps = { match: FixtureCardDto; style: StyleProp<TextStyle> };

/** To a match on its last day. Redraws itself each second, and nothing around it. */
export function Countdown({ match, style }: CountdownProps) {
  const now = useFineNow();
  if (!isCountedDown(match, now)) return null;
  return (
    <Text style={[text.figures, { color: colors.accent }, style]}>
      {countdownText(Date.parse(match.startUtc) - now)}
    </Text>
  );
}
