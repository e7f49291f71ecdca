/*
 * Shows a small panel of measurements while the perf store has it enabled. Durations and the image
 * cache's hits come from that store, whereas useFrameRate counts the frames here and publishes
 * them twice a second. duration and graded turn a number into a Reading, its text and colour, or
 * into NOTHING while there is no measurement.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { type PerfMetric, usePerfStore } from '@/data/perfStore';
import { onNextFrame } from '@/native/frames';
import { theme } from '@/tv/ui/theme';

const SAMPLE_MS = 500;
const SLOW_FRAME_MS = 20;

/** Timings in a corner, for whoever works on them; switched on in the settings. */
export function PerfHud() {
  const enabled = usePerfStore((state) => state.enabled);
  // Panel is mounted only while enabled, so the frame loop and its timer don't run otherwise.
  return enabled && <Panel />;
}

function Panel() {
  const { metrics, cacheHit, cacheMiss } = usePerfStore();
  const { fps, dropped } = useFrameRate();
  const images = cacheHit + cacheMiss;
  // 3 hits and 1 miss give 75; without images there is nothing to divide by.
  const hitPct = images > 0 ? Math.round((100 * cacheHit) / images) : 0;
  // Of the metrics with "resolve" in their name, in upper or lower case, the one with the largest
  // at. Without a match it is undefined, which duration shows as a dash.
  const newestResolve = Object.entries(metrics)
    .filter(([name]) => /resolve/i.test(name))
    .map(([, metric]) => metric)
    .sort((a, b) => b.at - a.at)[0];
  return (
    <View style={styles.panel}>
      <Text style={styles.title}>PERF</Text>
      <Row label="panel" {...duration(metrics['OK→panel first frame'])} />
      <Row label="group" {...duration(metrics.groupCommit)} />
      <Row label="resolv" {...duration(newestResolve)} />
      <Row label="img" {...graded(images > 0 ? hitPct : null, `${hitPct}% ${cacheHit}/${images}`, 80, 50)} />
      <Row label="fps" {...graded(fps || null, `${fps} d${dropped}`, 50, 30)} />
    </View>
  );
}

type Reading = { value: string; color: string };

const Row = ({ label, value, color }: Reading & { label: string }) => (
  <View style={styles.row}>
    <Text style={styles.label}>{label}</Text>
    <Text numberOfLines={1} style={[styles.value, { color }]}>
      {value}
    </Text>
  </View>
);

function duration(metric: PerfMetric | undefined): Reading {
  if (!metric) return NOTHING;
  const { ms, extra } = metric;
  // Goes by the exact time, not the rounded one: 99.7 is shown as 100ms and still gets the colour
  // for less than 100.
  const color = ms < 100 ? colors.success : ms < 400 ? colors.accent : colors.danger;
  return { value: `${Math.round(ms)}ms${extra ? ` ${extra}` : ''}`, color };
}

/**
 * More is better here, unlike in duration. Null stands for no measurement and 0 doesn't: a hit
 * rate of 0% is drawn in the danger colour, while the caller turns 0 fps into null.
 */
function graded(measure: number | null, value: string, good: number, fair: number): Reading {
  if (measure === null) return NOTHING;
  return { value, color: measure >= good ? colors.success : measure >= fair ? colors.accent : colors.danger };
}

function useFrameRate() {
  const [rate, setRate] = useState({ fps: 0, dropped: 0 });
  useEffect(() => {
    // Plain variables of the effect, so that counting a frame doesn't draw the panel again.
    let frames = 0;
    let dropped = 0;
    let lastAt = 0;
    let cancel = onNextFrame(countFrame);
    function countFrame() {
      const now = performance.now();
      // The first frame has no earlier one to be measured against.
      if (lastAt) {
        frames += 1;
        // Counts late frames, not the frames missed in between: a gap of 200 ms adds one, just as
        // a gap of 30 ms does.
        if (now - lastAt > SLOW_FRAME_MS) dropped += 1;
      }
      lastAt = now;
      cancel = onNextFrame(countFrame);
    }
    const timer = setInterval(() => {
      // 30 frames in half a second make 60 fps. Only frames starts again from 0; dropped runs on
      // for as long as the panel is mounted.
      const fps = frames * (1000 / SAMPLE_MS);
      frames = 0;
      // Returning the same object lets React skip the update when neither number has changed.
      setRate((shown) => (shown.fps === fps && shown.dropped === dropped ? shown : { fps, dropped }));
    }, SAMPLE_MS);
    return () => {
      // Replaced on each frame, so this stops the request that is pending now and not the first
      // one.
      cancel();
      clearInterval(timer);
    };
  }, []);
  return rate;
}

const { colors, fonts } = theme;
const NOTHING: Reading = { value: '—', color: colors.textSecondary };

const styles = StyleSheet.create({
  panel: {
    position: 'absolute',
    zIndex: 9999,
    top: 6,
    right: 6,
    minWidth: 118,
    padding: 6,
    borderRadius: 6,
    backgroundColor: 'rgba(0,0,0,0.62)',
    pointerEvents: 'none',
  },
  title: { color: colors.accent, fontFamily: fonts.mono, fontSize: 9, fontWeight: '800', letterSpacing: 1 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 8 },
  label: { color: colors.textSecondary, fontFamily: fonts.mono, fontSize: 10 },
  value: { fontFamily: fonts.mono, fontSize: 10, fontWeight: '700' },
});
