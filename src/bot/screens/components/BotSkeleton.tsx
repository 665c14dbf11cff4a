/*
 * Stacks fixed-size blocks: a circle with two bars beside it, then a button-sized block and a tall
 * one across the page. It takes no props and loads nothing, so the caller decides when it gives
 * way to content. The blocks hold no text, so the outer view carries the translated loading label.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Placeholder of a bot's detail page and of its public page. */
export const BotSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="status" aria-label={st('common_loading')} style={style.page}>
      <View style={style.row}>
        <View style={[style.shape, { width: 48, height: 48, borderRadius: 24 }]} />
        <View style={{ gap: 8 }}>
          <View style={[style.shape, { width: 160, height: 20 }]} />
          <View style={[style.shape, { width: 96, height: 16 }]} />
        </View>
      </View>
      <View style={[style.shape, { width: 144, height: 40 }]} />
      <View style={[style.shape, { height: 188 }]} />
    </View>
  );
};

/**
 * A shape without a width, like the last one, stretches to the page's padding. The circle
 * overrides the corner with 24, half its side.
 */
const styles = createStyles((t) => ({
  page: { padding: 16, gap: 24 },
  row: { flexDirection: 'row', gap: 12 },
  shape: { borderRadius: corner.control, backgroundColor: t.fill },
}));
