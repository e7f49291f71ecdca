/*
 * Edits the preferences of a signed-in account: autoplay, the adult mode with its PIN, and how the
 * guide refreshes. One editor is shared by the hooks for general and adult settings, so their
 * outcome appears in one footer. An adult mode that needs a PIN opens a gate below its row, and a
 * missing first PIN opens the form for setting one. Both forms take their logic from hooks and
 * only draw fields, errors and buttons.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import type { PreferencesDto } from '@/api/contracts/userData';
import { useAdultMode, useModeGate, usePinChange } from '@/data/settings/adultSettings';
import { useGeneralSettings } from '@/data/settings/generalSettings';
import { usePreferencesEditor } from '@/data/settings/usePreferencesEditor';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { TvButton } from '@/tv/ui/TvButton';
import { TvTextField } from '@/tv/ui/TvTextField';
import { text, theme } from '@/tv/ui/theme';
import { Choice, PaneRow, PaneSection, paneStyles } from './Pane';
import { PaneWait } from './PaneWait';

export function PreferencesPane() {
  const { t } = useTranslation();
  // Create it once and pass it on. The two hooks below work on this same editor, and its
  // `feedbackKey` feeds the footer.
  const editor = usePreferencesEditor();
  const { isSignedIn, preferences, feedbackKey } = editor;
  const { autoplay, guideRefresh } = useGeneralSettings(editor);
  // `wanted` is a mode that has been asked for, while the buttons mark `preferences.adultMode`, so
  // the mark stays on the mode in the preferences while the gate is open.
  const adult = useAdultMode(editor);
  // Covers just the case where the user opens the form. `adult.needsFirstPin` opens the same form
  // without it.
  const [isChangingPin, setChangingPin] = useState(false);
  // Also narrows `preferences` for the code below, which reads `adultMode` from it without a
  // check. It has to come after all the hooks.
  if (!isSignedIn || !preferences) {
    return (
      <PaneSection title={t('settings.preferences')}>
        {isSignedIn ? (
          <PaneWait of={editor} />
        ) : (
          <Text style={paneStyles.info}>{t('settings.signInHint')}</Text>
        )}
      </PaneSection>
    );
  }
  // The gate is keyed by the wanted mode. Asking for another mode while it is open mounts a new
  // gate, so a PIN typed for the first one isn't carried over.
  return (
    <PaneSection hasRows title={t('settings.preferences')} footer={feedbackKey && t(feedbackKey)}>
      <PaneRow label={t('settings.prefAutoplay')} hint={t('settings.prefAutoplayHint')}>
        <TvButton
          kind="ghost"
          size="compact"
          selected={autoplay.isOn}
          label={t(autoplay.isOn ? 'settings.on' : 'settings.off')}
          onSelect={autoplay.toggle}
        />
      </PaneRow>
      <PaneRow label={t('settings.prefAdult')} hint={t('settings.adultHint')}>
        <Choice options={adult.options} value={preferences.adultMode} onChoose={adult.choose} />
      </PaneRow>
      {adult.wanted && adult.hasPin && (
        <ModeGate
          key={adult.wanted}
          mode={adult.wanted}
          saveMode={adult.saveWanted}
          onDone={adult.leaveGate}
        />
      )}
      {/* The focus stays here when the one makes room for the other. */}
      <TVFocusGuideView>
        {isChangingPin || adult.needsFirstPin ? (
          <PinChange
            hasPin={adult.hasPin}
            hint={adult.needsFirstPin ? t('settings.pinFirst') : null}
            onChanged={adult.onPinChanged}
            onDone={() => {
              // The form shows while either of two conditions holds, so closing it has to end
              // both. With a first PIN still needed, this line alone would leave it open.
              setChangingPin(false);
              // Tied to the condition because a gate can be open above while an existing PIN is
              // being changed. Closing this form must not close that gate too.
              if (adult.needsFirstPin) adult.leaveGate();
            }}
          />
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
        <Choice options={guideRefresh.options} value={guideRefresh.value} onChoose={guideRefresh.choose} />
      </PaneRow>
    </PaneSection>
  );
}

type ModeGateProps = {
  mode: PreferencesDto['adultMode'];
  saveMode: () => Promise<boolean>;
  /**
   * Runs on cancel and is also handed to `useModeGate`, so the gate can be left from either side.
   */
  onDone: () => void;
};

function ModeGate({ mode, saveMode, onDone }: ModeGateProps) {
  const { t } = useTranslation();
  // `question` is finished text and is drawn as it is, while `errorKey` is a key that still has to
  // go through `t`.
  const { question, pin, typePin, isBusy, errorKey, verify } = useModeGate(mode, saveMode, onDone);
  return (
    <View style={paneStyles.box}>
      <Text style={paneStyles.info}>{question}</Text>
      <PinField autoFocus label={t('settings.pinCurrent')} value={pin} onChange={typePin} />
      {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
      <TVFocusGuideView autoFocus style={paneStyles.buttons}>
        <TvButton size="compact" busy={isBusy} label={t('settings.verify')} onSelect={verify} />
        <TvButton kind="ghost" size="compact" label={t('common.cancel')} onSelect={onDone} />
      </TVFocusGuideView>
    </View>
  );
}

/**
 * `onChanged` goes to the hook and `onDone` to the cancel button. Nothing in this component closes
 * the form after a save, which leaves room for the line saying that the PIN was saved.
 */
type PinChangeProps = { hasPin: boolean; hint: string | null; onChanged: () => void; onDone: () => void };

function PinChange({ hasPin, hint, onChanged, onDone }: PinChangeProps) {
  const { t } = useTranslation();
  // `isFirst` places the focus: on the new PIN when it is true, otherwise on the current PIN if
  // that is asked for. The two fields can't both claim it.
  const { pins, type, isFirst, asksCurrent, isSaved, isBusy, errorKey, change } = usePinChange(
    hasPin,
    onChanged,
  );
  return (
    <View style={paneStyles.box}>
      <Text style={text.strong}>{t('settings.pinChangeTitle')}</Text>
      {hint && <Text style={paneStyles.info}>{hint}</Text>}
      {asksCurrent && (
        <PinField
          autoFocus={!isFirst}
          label={t('settings.pinCurrent')}
          value={pins.current}
          onChange={(pin) => type('current', pin)}
        />
      )}
      <PinField
        autoFocus={isFirst}
        label={t('settings.pinNew')}
        value={pins.next}
        onChange={(pin) => type('next', pin)}
      />
      <PinField
        label={t('settings.pinRepeat')}
        value={pins.repeated}
        onChange={(pin) => type('repeated', pin)}
      />
      {errorKey && <Text style={paneStyles.error}>{t(errorKey)}</Text>}
      {isSaved && <Text style={[text.small, { color: theme.colors.success }]}>{t('settings.pinSaved')}</Text>}
      <TVFocusGuideView autoFocus style={paneStyles.buttons}>
        <TvButton size="compact" busy={isBusy} label={t('settings.pinSave')} onSelect={change} />
        <TvButton kind="ghost" size="compact" label={t('common.cancel')} onSelect={onDone} />
      </TVFocusGuideView>
    </View>
  );
}

type PinFieldProps = { label: string; value: string; onChange: (typed: string) => void; autoFocus?: boolean };

/**
 * Renames `onChange` to the `onChangeText` of the text field and passes the rest through. Hidden
 * input and the number pad are set after the spread, so they hold for every PIN field.
 */
const PinField = ({ onChange, ...field }: PinFieldProps) => (
  <TvTextField {...field} secure keyboardType="number-pad" onChangeText={onChange} />
);
