/*
 * Mounts a bare stack of TV layers: one page at the bottom and, above it, the overlays opened from
 * it. Pressing a row opens a Page named after the row plus a dash, so row p3 opens page p3-, whose
 * rows are p3-0 to p3-29, and a test id spells the path that led to it.
 */
import { createRoot } from 'react-dom/client';
import { ScrollView, Text, View } from 'react-native';
import { useHardwareBack } from '@/native/back';
import '@/native/remote';
import { OVERLAYS } from '@/tv/pages';
import { handleBack } from '@/tv/shell/backKeys';
import { Layer } from '@/tv/shell/Layer';
import { OverlayHost } from '@/tv/shell/OverlayHost';
import { openOverlay, useCanvasActive } from '@/tv/shell/shell';
import { FocusPressable } from '@/tv/ui/FocusPressable';

/** A long page whose every row opens another page like it. */
const Page = ({ name }: { name: string }) => (
  <ScrollView testID={name}>
    {Array.from({ length: 30 }, (_, i) => `${name}${i}`).map((row) => (
      <FocusPressable key={row} testID={row} onPress={() => openOverlay(() => <Page name={`${row}-`} />)}>
        <View style={{ height: 44 }}>
          <Text style={{ color: '#fff' }}>{row}</Text>
        </View>
      </FocusPressable>
    ))}
  </ScrollView>
);

function Layers() {
  useHardwareBack(handleBack);
  // The bottom page stays mounted and unhidden under overlays; just its isFront follows
  // useCanvasActive.
  return (
    <View style={{ flex: 1 }}>
      <Layer hidden={false} isFront={useCanvasActive()}>
        <Page name="p" />
      </Layer>
      <OverlayHost pages={OVERLAYS} />
    </View>
  );
}

createRoot(document.getElementById('root')!).render(<Layers />);
