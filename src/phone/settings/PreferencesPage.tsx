/*
 * Draws the page on which autoplay, guide refresh and adult content are set. One editor is made
 * per page and shared: the general settings are read and changed through it, the section shows its
 * feedback key, and the frame around both sections receives it too. The adult section gets no
 * props, so nothing of this editor reaches it from here.
 */
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import { useGeneralSettings } from '@/data/settings/generalSettings';
import { usePreferencesEditor } from '@/data/settings/usePreferencesEditor';
import { SwitchRow } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';
import { Segmented } from '@/phone/ui/Segmented';
import { text } from '@/phone/ui/theme';
import { AdultSection } from './AdultSection';
import { OwnSettings } from './OwnSettings';
import { SettingsFrame } from './SettingsFrame';

/** How episodes follow each other, how often the guide comes, and what becomes of adult content. */
export function PreferencesPage() {
  const { t } = useTranslation();
  const editor = usePreferencesEditor();
  // Has to be given the same editor whose feedbackKey the section shows, so that the switch and
  // the segments answer through the line beside them.
  const { autoplay, guideRefresh } = useGeneralSettings(editor);
  return (
    <SettingsFrame title={t('settings.preferences')}>
      <OwnSettings title={t('settings.prefAdult')} editor={editor}>
        <Section feedbackKey={editor.feedbackKey}>
          <SwitchRow
            title={t('settings.prefAutoplay')}
            sub={t('settings.prefAutoplayHint')}
            isOn={autoplay.isOn}
            onToggle={autoplay.toggle}
          />
          <Block>
            <View>
              <Text style={text.strong}>{t('settings.prefEpg')}</Text>
              <Text style={text.small}>{t('settings.prefEpgHint')}</Text>
            </View>
            <Segmented
              label={t('settings.prefEpg')}
              options={guideRefresh.options}
              value={guideRefresh.value}
              onChoose={guideRefresh.choose}
            />
          </Block>
        </Section>
        <AdultSection />
      </OwnSettings>
    </SettingsFrame>
  );
}
