/*
 * Edits the playback languages and the subtitle style, with a live sample of that style. All of it
 * runs on one usePlayerSettings result, which also serves as the editor for OwnSettings. A choice
 * goes to the hook, through a wish's own choose or through changeStyle, and comes back as new
 * values that redraw the chips, the segments and the sample. The page keeps no state of its own.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { SUBTITLE_COLORS, usePlayerSettings } from '@/data/settings/playerSettings';
import { useRootNav } from '@/phone/shell/routes';
import { ChipChoice } from '@/phone/ui/ChipChoice';
import { Row } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';
import { Segmented } from '@/phone/ui/Segmented';
import { fonts, mradius, text } from '@/phone/ui/theme';
import { OwnSettings } from './OwnSettings';
import { SettingsFrame } from './SettingsFrame';

/** The languages to play in, and what subtitles look like. */
export function PlaybackPage() {
  const { t } = useTranslation();
  const { navigate } = useRootNav();
  const player = usePlayerSettings();
  // style is read while the markup is built, before OwnSettings decides whether to show it, so the
  // hook has to supply a style even when the settings aren't ready.
  const { wishes, style, changeStyle, feedbackKey } = player;
  // Built on each render because the labels go through t. The swatch is painted with the option's
  // own value, so a value has to be a valid colour as well as the thing that is stored in the
  // style.
  const colorOptions = SUBTITLE_COLORS.map(({ value, labelKey }) => ({
    value,
    label: t(labelKey),
    icon: <View style={[styles.swatch, { backgroundColor: value }]} />,
  }));
  // Each wish brings its own options, value and choose, so another one needs no change here. The
  // style controls pass changeStyle just the property they edit, such as { size }, and leave the
  // rest to the hook. Both sections get the same feedbackKey, so a message shows up in each of
  // them.
  return (
    <SettingsFrame title={t('settings.playerTitle')}>
      <OwnSettings editor={player}>
        <Section
          title={t('settings.audiosubTitle')}
          note={t('settings.audiosubSub')}
          feedbackKey={feedbackKey}
        >
          {wishes.map(({ id, title, options, value, choose }) => (
            <Block key={id}>
              <Text style={text.strong}>{title}</Text>
              <ChipChoice
                label={title}
                options={options}
                isChosen={(language) => language === value}
                onPress={choose}
              />
            </Block>
          ))}
          <Row
            leadsOn
            title={t('settings.onlineSubtitles')}
            sub={t('settings.openSubMenuHint')}
            onPress={() => navigate('SettingsOnlineSubtitles')}
          />
        </Section>
        <Section title={t('settings.substyleTitle')} feedbackKey={feedbackKey}>
          <View style={styles.preview}>
            <Text
              style={[
                styles.sample,
                SAMPLE_SIZES[style.size],
                { color: style.color },
                style.background === 'dark' ? styles.dark : styles.shadow,
              ]}
            >
              {t('settings.substyleSample')}
            </Text>
          </View>
          <Block>
            <Text style={text.strong}>{t('settings.substyleSize')}</Text>
            <Segmented
              label={t('settings.substyleSize')}
              options={player.sizes}
              value={style.size}
              onChoose={(size) => changeStyle({ size })}
            />
          </Block>
          <Block>
            <Text style={text.strong}>{t('settings.substyleColor')}</Text>
            <ChipChoice
              label={t('settings.substyleColor')}
              options={colorOptions}
              isChosen={(color) => color === style.color}
              onPress={(color) => changeStyle({ color })}
            />
          </Block>
          <Block>
            <Text style={text.strong}>{t('settings.substyleBg')}</Text>
            <Segmented
              label={t('settings.substyleBg')}
              options={player.backgrounds}
              value={style.background}
              onChoose={(background) => changeStyle({ background })}
            />
          </Block>
        </Section>
      </OwnSettings>
    </SettingsFrame>
  );
}

/**
 * Keyed by the values of style.size: a new size needs an entry here, or the sample has no size to
 * draw with.
 */
const SAMPLE_SIZES = {
  small: { fontSize: 15, lineHeight: 20 },
  medium: { fontSize: 19, lineHeight: 26 },
  large: { fontSize: 24, lineHeight: 32 },
};

/**
 * The preview's height is fixed, so the controls below stay put when the size changes. Its padding
 * leaves 110 - 28 = 82 for the sample; two lines at the large size take 2 × 32 + 6 = 70 and fit,
 * while three would take 102. Aligning to the end puts the sample near the bottom edge, and the
 * cast lets the textShadow string past the style types.
 */
const styles = StyleSheet.create({
  swatch: { width: 16, height: 16, borderRadius: 8 },
  preview: {
    height: 110,
    alignItems: 'center',
    justifyContent: 'flex-end',
    padding: 14,
    backgroundColor: '#17181C',
  },
  sample: {
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: mradius.sm - 2,
    fontFamily: fonts.body,
    fontWeight: '600',
    textAlign: 'center',
  },
  dark: { backgroundColor: 'rgba(0,0,0,0.72)' },
  shadow: { textShadow: '0 1px 2px rgba(0,0,0,0.9)' } as object,
});
