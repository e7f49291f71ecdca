import { DarkTheme, NavigationContainer } from '@react-navigation/native';
import { PersistQueryClientProvider } from '@tanstack/react-query-persist-client';
import { type ComponentType, useEffect, useMemo, useState } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { setSessionRevokedHandler } from '@/api/http';
import { hydrateActivePlaylist } from '@/app/activePlaylist';
import { DayRolloverRefresh } from '@/app/DayRolloverRefresh';
import { navigationRef } from '@/app/navigation';
import { queryOwnerScope } from '@/app/ownerScope';
import { persistOptionsForOwner, queryClient, refetchMarked } from '@/app/queryClient';
import { dropRevokedSession, ensureSession, useAuthStore } from '@/app/session';
import { theme } from '@/app/theme';
import { followOtherDevices } from '@/data/followOtherDevices';
import { TraktForegroundSync } from '@/data/links/TraktForegroundSync';
import { applyPersistedLocale } from '@/i18n/i18n';
import { platform } from '@/native/device';
import { startAnew } from '@/native/startAnew';
import { ExpiryReminder } from './ExpiryReminder';
import { RemovedNotice } from './RemovedNotice';
import { StartFailure } from './StartFailure';
import { UpdateGate } from './UpdateGate';
import { useSessionRetry } from './useSessionRetry';

/** Each device loads only its own interface, and begins before there is a session. */
const loading: Promise<ComponentType> = platform.isTV
  ? import('@/tv/TvRoot').then(({ TvRoot }) => TvRoot)
  : import('@/phone/MobileRoot').then(({ MobileRoot }) => MobileRoot);

/** Holds a session, and under it everything that belongs to its owner: another owner starts afresh. */
export function App() {
  const errorKey = useAuthStore((state) => state.errorKey);
  const owner = useAuthStore((state) => queryOwnerScope(state.session));
  useEffect(start, []);
  useEffect(followOtherDevices, []);
  useSessionRetry(errorKey !== null);
  // Not by `lazy`: React would show it up to 300 ms later.
  const [Interface, setInterface] = useState<ComponentType | null>(null);
  const [isMissing, setMissing] = useState(false);
  useEffect(() => {
    loading
      .then((Loaded) => setInterface(() => Loaded))
      .catch((error) => {
        setMissing(true);
        return startAnew(error);
      });
  }, []);
  const persistOptions = useMemo(() => owner && persistOptionsForOwner(owner), [owner]);

  // Also without the interface: what it reads at first would wait behind all stored answers.
  if (!persistOptions || !Interface) {
    return (
      <View style={styles.screen}>
        {!persistOptions && errorKey ? (
          <StartFailure errorKey={errorKey} onRetry={ensureSession} />
        ) : (
          isMissing && <StartFailure errorKey="errors.network" />
        )}
      </View>
    );
  }
  return (
    <PersistQueryClientProvider
      key={owner}
      client={queryClient}
      persistOptions={persistOptions}
      onSuccess={askAgain}
    >
      <View style={styles.screen}>
        <TraktForegroundSync />
        <DayRolloverRefresh />
        <StatusBar hidden={platform.isTV} barStyle="light-content" backgroundColor="#000000" />
        <NavigationContainer ref={navigationRef} theme={navigationTheme} documentTitle={{ enabled: false }}>
          <Interface />
        </NavigationContainer>
        <RemovedNotice />
        <ExpiryReminder />
        <UpdateGate />
      </View>
    </PersistQueryClientProvider>
  );
}

/** A stored answer can't tell what has changed since: what another device locked, how far a film was watched. */
const askAgain = () => refetchMarked('isStored');

const REVOKED_WINDOW_MS = 5000;

function start() {
  let lastRevokedAt = Number.NEGATIVE_INFINITY;
  setSessionRevokedHandler(() => {
    if (Date.now() - lastRevokedAt < REVOKED_WINDOW_MS) return;
    lastRevokedAt = Date.now();
    void dropRevokedSession();
  });
  void hydrateActivePlaylist();
  // The device registers with the language that was chosen in an earlier run.
  void applyPersistedLocale()
    .catch(() => {}) // English serves as well
    .then(ensureSession);
  return () => setSessionRevokedHandler(null);
}

const { colors } = theme;

const navigationTheme = {
  ...DarkTheme,
  colors: {
    primary: colors.accent,
    background: colors.bg,
    card: colors.surface,
    text: colors.textPrimary,
    border: colors.surfaceRaised,
    notification: colors.accent,
  },
};

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: platform.isTV ? colors.bg : '#000000' }, // a phone's pages are black
});
