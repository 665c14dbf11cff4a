/*
 * Draws grey shapes in place of the page's top: two bars, a chart and two rows of round shortcuts.
 * Screen readers get a single loading status for all of them.
 */
import { useWindowDimensions, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/**
 * Only the number of entries matters; the values serve as React keys.
 */
const shortcuts = [0, 1, 2, 3];
const pageEdge = 16;

/** Stands where the page begins below its header, until that is known: for guests as well as for users. */
export const TopGhost = () => {
  const st = useStr();
  const style = useStyle(styles);
  // It also stands within the page's edges.
  const { width: screen } = useWindowDimensions();
  // In a window 390 wide this gives 390 - 32 = 358, whatever padding the parent has.
  const width = screen - 2 * pageEdge;
  // One element can be used twice below, as React elements are mere descriptions.
  const row = (
    <View style={[style.row, { width }]}>
      {shortcuts.map((key) => (
        <View key={key} style={[style.shape, style.shortcut]} />
      ))}
    </View>
  );
  return (
    <View role="status" aria-label={st('common_loading')} style={style.top}>
      <View style={[style.shape, style.figure]} />
      <View style={[style.shape, style.line]} />
      <View style={[style.shape, style.chart, { width }]} />
      {row}
      {row}
    </View>
  );
};

/**
 * Margins included, the heights add up to 350, so a change here moves what follows.
 */
const styles = createStyles((t) => ({
  top: { alignItems: 'center', paddingTop: 40 },
  shape: { borderRadius: corner.tag, backgroundColor: t.fill },
  figure: { width: 176, height: 36 },
  line: { width: 128, height: 16, marginTop: 12 },
  chart: { height: 72, marginTop: 20, borderRadius: corner.card },
  row: { height: 45, flexDirection: 'row', justifyContent: 'space-around', marginTop: 32 },
  shortcut: { width: 40, height: 40, borderRadius: 20 },
}));
