import { Text, View } from 'react-native';
import { brandInfo } from '@/app/brand';
import { theme } from '@/app/theme';

export function MobileRoot() {
  return (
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
  );
}
