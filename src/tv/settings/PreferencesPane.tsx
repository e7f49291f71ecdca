import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import { api } from '@/api/api';
import type { PreferencesDto } from '@/api/contracts/userData';
import { useAttempt } from '@/app/useAttempt';
import { needsPin, newPinProblem, onlyPinDigits, pinFailure } from '@/data/adultMode';
import { changePin, changePreferences } from '@/data/preferences';
import { usePreferencesEditor } from '@/data/usePreferencesEditor';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { TvButton } from '@/tv/ui/TvButton';
import { TvTextField } from '@/tv/ui/TvTextField';
import { text, theme } from '@/tv/ui/theme';
import { Choice, PaneRow, PaneSection, paneStyles } from './Pane';

type AdultMode = PreferencesDto['adultMode'];

const MODES = [
  { value: 'open', labelKey: 'settings.adultOpen' },
  { value: 'hidden', labelKey: 'settings.adultHidden' },
  { value: 'pin', labelKey: 'settings.adultPin' },
] as const;

const REFRESH_HOURS = [6, 12, 24, 48];

export function PreferencesPane() {
  const { t } = useTranslation();
  const { isSignedIn, preferences, save, feedbackKey } = usePreferencesEditor();
  const [wantedMode, setWantedMode] = useState<AdultMode | null>(null);
  const [isChangingPin, setChangingPin] = useState(false);
  if (!isSignedIn || !preferences) {
    const note = t(isSignedIn ? 'common.loading' : 'settings.signInHint');
    return (
      <PaneSection title={t('settings.preferences')}>
        <Text style={paneStyles.info}>{note}</Text>
      </PaneSection>
    );
  }
  const { autoplayNext, adultMode, epgUpdateHours } = preferences;
  const chooseMode = (mode: AdultMode) => {
    const isLocked = needsPin(adultMode, mode);
    setWantedMode(isLocked ? mode : null);
    if (!isLocked && mode !== adultMode) void save(() => ({ adultMode: mode }));
  };
  return (
    <PaneSection title={t('settings.preferences')} footer={feedbackKey && t(feedbackKey)}>
      <PaneRow label={t('settings.prefAutoplay')} hint={t('settings.prefAutoplayHint')}>
        <TvButton
          kind="ghost"
          size="compact"
          selected={autoplayNext}
          label={t(autoplayNext ? 'settings.on' : 'settings.off')}
          onSelect={() => void save((known) => ({ autoplayNext: !known.autoplayNext }))}
        />
      </PaneRow>
      <PaneRow label={t('settings.prefAdult')} hint={t('settings.adultHint')}>
        <Choice
          options={MODES.map(({ value, labelKey }) => ({ value, label: t(labelKey) }))}
          value={adultMode}
          onChoose={chooseMode}
        />
      </PaneRow>
      {wantedMode && <ModeGate mode={wantedMode} onDone={() => setWantedMode(null)} />}
      {/* The focus stays here when the one makes room for the other. */}
      <TVFocusGuideView>
        {isChangingPin ? (
          <PinChange hasPin={preferences.hasPin !== false} onDone={() => setChangingPin(false)} />
        ) : (
          <PaneRow label={t('settings.pinChangeTitle')}>
            <TvButton
              kind="ghost"
              size="compact"
              label={t('settings.pinSave')}
              onSelect={() => setChangingPin(true)}
            />
          </PaneRow>
        )}
      </TVFocusGuideView>
      <PaneRow label={t('settings.prefEpg')} hint={t('settings.prefEpgHint')}>
        <Choice
          options={REFRESH_HOURS.map((value) => ({ value, label: t('settings.epgHours', { n: value }) }))}
          value={epgUpdateHours}
          onChoose={(hours) => void save(() => ({ epgUpdateHours: hours }))}
        />
      </PaneRow>
    </PaneSection>
  );
}

/** Asks for the PIN before more is shown, and stays until the new mode is saved. */
function ModeGate({ mode, onDone }: { mode: AdultMode; onDone: () => void }) {
  const { t } = useTranslation();
  const [pin, setPin] = useState('');
  const { isBusy, errorKey, attempt } = useAttempt(pinFailure);
  const label = t(MODES.find(({ value }) => value === mode)!.labelKey);
  const verify = () =>
    attempt(async () => {
      await api.userSync.verifyPin(pin);
      await changePreferences(() => ({ adultMode: mode }));
      onDone();
    });
  return (
    <View style={paneStyles.box}>
      <Text style={paneStyles.info}>{t('settings.adultVerifyTo', { mode: label })}</Text>
      <PinField autoFocus label={t('settings.pinCurrent')} value={pin} onChange={setPin} />
      {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
      <TVFocusGuideView autoFocus style={paneStyles.buttons}>
        <TvButton size="compact" busy={isBusy} label={t('settings.verify')} onSelect={verify} />
        <TvButton kind="ghost" size="compact" label={t('common.cancel')} onSelect={onDone} />
      </TVFocusGuideView>
    </View>
  );
}

function PinChange({ hasPin, onDone }: { hasPin: boolean; onDone: () => void }) {
  const { t } = useTranslation();
  const [current, setCurrent] = useState('');
  const [next, setNext] = useState('');
  const [repeated, setRepeated] = useState('');
  const [isSaved, setSaved] = useState(false);
  const [isFirst] = useState(!hasPin);
  // A first PIN is the current one from the next on: nothing moves under the word that it is saved.
  const asksCurrent = hasPin && !(isFirst && isSaved);
  const { isBusy, errorKey, attempt, refuse } = useAttempt(pinFailure);
  const typeNext = (pin: string) => {
    setNext(pin);
    setSaved(false);
  };
  const change = () => {
    const problem = newPinProblem(next, repeated);
    setSaved(false);
    if (problem) return refuse(problem);
    attempt(async () => {
      await changePin(current, next);
      for (const clear of [setCurrent, setNext, setRepeated]) clear('');
      setSaved(true);
    });
  };
  return (
    <View style={paneStyles.box}>
      <Text style={text.strong}>{t('settings.pinChangeTitle')}</Text>
      {asksCurrent && (
        <PinField
          autoFocus={!isFirst}
          label={t('settings.pinCurrent')}
          value={current}
          onChange={setCurrent}
        />
      )}
      <PinField autoFocus={isFirst} label={t('settings.pinNew')} value={next} onChange={typeNext} />
      <PinField label={t('settings.pinRepeat')} value={repeated} onChange={setRepeated} />
      {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
      {isSaved && <Text style={[text.small, { color: theme.colors.success }]}>{t('settings.pinSaved')}</Text>}
      <TVFocusGuideView autoFocus style={paneStyles.buttons}>
        <TvButton size="compact" busy={isBusy} label={t('settings.pinSave')} onSelect={change} />
        <TvButton kind="ghost" size="compact" label={t('common.cancel')} onSelect={onDone} />
      </TVFocusGuideView>
    </View>
  );
}

type PinFieldProps = { label: string; value: string; onChange: (pin: string) => void; autoFocus?: boolean };

const PinField = ({ onChange, ...field }: PinFieldProps) => (
  <TvTextField
    {...field}
    secure
    keyboardType="number-pad"
    onChangeText={(typed) => onChange(onlyPinDigits(typed))}
  />
);
