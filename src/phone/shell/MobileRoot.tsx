import { Text, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { navigate, navigationRef } from '@/app/navigation';
import { theme } from '@/app/theme';
import { brandInfo } from '@/brand';
import { startAddress } from '@/native/device';
import { AccountPage } from '@/phone/account/AccountPage';
import { setStage } from '@/playback/launch';
import { AdultPinSheet } from './AdultPinSheet';

setStage({
  place: () => navigationRef.getRootState(),
  play: (request) => navigate('Player', { request }),
});

export function MobileRoot() {
  if (startAddress.pathname === '/account') return <AccountPage link={startAddress.searchParams} />;
  return (
    <SafeAreaProvider>
      <View style={{ flex: 1, alignItems: 'center', justifyContent: 'center' }}>
        <Text
          style={{
            color: theme.colors.textPrimary,
            fontFamily: theme.fonts.display,
            fontSize: theme.font.title,
          }}
        >
          {brandInfo.displayName}
        </Text>
      </View>
      <AdultPinSheet />
    </SafeAreaProvider>
  );
}
