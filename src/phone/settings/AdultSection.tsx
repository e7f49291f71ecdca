/*
 * Lets the mode for adult content be chosen and its PIN be set or changed. A choice goes to
 * useAdultMode, which tells through its flags what has to come first: with a PIN, a gate that asks
 * for it; without one, possibly the form for a first PIN. Both appear within the section, and the
 * forms take their state and checks from hooks of their own.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { PreferencesDto } from '@/api/contracts/userData';
import { useAdultMode, useModeGate, usePinChange } from '@/data/settings/adultSettings';
import { usePreferencesEditor } from '@/data/settings/usePreferencesEditor';
import { Button } from '@/phone/ui/Button';
import { FormError } from '@/phone/ui/ErrorText';
import { Field } from '@/phone/ui/Field';
import { Row } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';
import { Segmented } from '@/phone/ui/Segmented';
import { colors, text } from '@/phone/ui/theme';

/** What becomes of adult content, and its PIN. */
export function AdultSection() {
  const { t } = useTranslation();
  const editor = usePreferencesEditor();
  const { preferences, feedbackKey } = editor;
  const { options, choose, wanted, hasPin, needsFirstPin, leaveGate, saveWanted, onPinChanged } =
    useAdultMode(editor);
  // Only for a form opened by hand; needsFirstPin opens the same form without it.
  const [isChangingPin, setChangingPin] = useState(false);
  // Nothing is drawn until the preferences are there. It stands below the hooks, as they must run
  // in the same order at each render.
  if (!preferences) return null;
  // The wanted mode is the key of the gate: wanting another one mounts a new gate, so nothing kept
  // for the former carries over.
  return (
    <Section title={t('settings.prefAdult')} feedbackKey={feedbackKey}>
      <Block>
        <Text style={text.small}>{t('settings.adultHint')}</Text>
        <Segmented
          label={t('settings.prefAdult')}
          options={options}
          value={preferences.adultMode}
          onChoose={choose}
        />
      </Block>
      {wanted && hasPin && <ModeGate key={wanted} mode={wanted} saveMode={saveWanted} onDone={leaveGate} />}
      {isChangingPin || needsFirstPin ? (
        <PinChange
          hasPin={hasPin}
          hint={needsFirstPin ? t('settings.pinFirst') : null}
          onChanged={onPinChanged}
          onDone={() => {
            // The form may be open for two reasons, and both have to end. Clearing this flag alone
            // would leave it standing for as long as needsFirstPin holds.
            setChangingPin(false);
            if (needsFirstPin) leaveGate();
          }}
        />
      ) : (
        <Row leadsOn title={t('settings.pinChangeTitle')} onPress={() => setChangingPin(true)} />
      )}
    </Section>
  );
}

type ModeGateProps = {
  mode: PreferencesDto['adultMode'];
  saveMode: () => Promise<boolean>;
  onDone: () => void;
};

function ModeGate({ mode, saveMode, onDone }: ModeGateProps) {
  const { t } = useTranslation();
  // The hook gets onDone too, while the cancel button calls it directly, without verifying or
  // saving anything.
  const { question, pin, typePin, isBusy, errorKey, verify } = useModeGate(mode, saveMode, onDone);
  return (
    <Block>
      <Text style={text.body}>{question}</Text>
      <PinField autoFocus label={t('settings.pinCurrent')} value={pin} onType={typePin} onEnter={verify} />
      <FormError messageKey={errorKey} />
      <Button busy={isBusy} label={t('settings.verify')} onPress={verify} />
      <Button kind="link" label={t('common.cancel')} onPress={onDone} />
    </Block>
  );
}

/**
 * onChanged goes to the hook and onDone to the link at the bottom: saving and closing are
 * separate, which leaves room to show that it was saved.
 */
type PinChangeProps = { hasPin: boolean; hint: string | null; onChanged: () => void; onDone: () => void };

function PinChange({ hasPin, hint, onChanged, onDone }: PinChangeProps) {
  const { t } = useTranslation();
  // isFirst decides where typing starts: at the new PIN if true, otherwise at the current one, if
  // that is asked for.
  const { pins, type, isFirst, asksCurrent, isSaved, isBusy, errorKey, change } = usePinChange(
    hasPin,
    onChanged,
  );
  // Once saved, the confirmation stands where the error would, and the link reads close instead of
  // cancel. Enter submits from the last field only.
  return (
    <Block>
      <View>
        <Text style={text.strong}>{t('settings.pinChangeTitle')}</Text>
        {hint && <Text style={text.small}>{hint}</Text>}
      </View>
      {asksCurrent && (
        <PinField
          autoFocus={!isFirst}
          label={t('settings.pinCurrent')}
          value={pins.current}
          onType={(pin) => type('current', pin)}
        />
      )}
      <PinField
        autoFocus={isFirst}
        label={t('settings.pinNew')}
        value={pins.next}
        onType={(pin) => type('next', pin)}
      />
      <PinField
        label={t('settings.pinRepeat')}
        value={pins.repeated}
        onType={(pin) => type('repeated', pin)}
        onEnter={change}
      />
      {isSaved ? (
        <Text role="status" style={styles.saved}>
          {t('settings.pinSaved')}
        </Text>
      ) : (
        <FormError messageKey={errorKey} />
      )}
      <Button busy={isBusy} label={t('settings.pinSave')} onPress={change} />
      <Button kind="link" label={t(isSaved ? 'common.close' : 'common.cancel')} onPress={onDone} />
    </Block>
  );
}

/**
 * The field keeps no text itself: value comes from the caller, and has to be updated by onType for
 * typing to show.
 */
type PinFieldProps = {
  label: string;
  value: string;
  onType: (typed: string) => void;
  onEnter?: () => void;
  autoFocus?: boolean;
};

/**
 * Takes out the two handlers to pass them under the names Field knows; label, value and autoFocus
 * go through unchanged.
 */
const PinField = ({ onType, onEnter, ...field }: PinFieldProps) => (
  <Field
    {...field}
    secureTextEntry
    inputMode="numeric"
    autoComplete="one-time-code" // else a browser offers to keep it as a password
    onChangeText={onType}
    onSubmitEditing={onEnter}
  />
);

/**
 * The negative margin takes 6 off the space above and below the line.
 */
const styles = StyleSheet.create({ saved: { ...text.small, marginVertical: -6, color: colors.success } });
