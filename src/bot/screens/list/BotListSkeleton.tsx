/*
 * Three static placeholder cards, each made of a header with a disc and a line above a larger
 * block, with no query and no state. The surrounding view is a labelled status, so a screen reader
 * can announce the loading that the shapes alone only show to the eye.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';

/**
 * The values serve only as React keys, and their number is the number of cards.
 */
const cards = [1, 2, 3];

/** Placeholder cards while the list loads. */
export const BotListSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View role="status" aria-label={st('common_loading')} style={style.list}>
      {cards.map((card) => (
        <View key={card} style={style.card}>
          <View style={style.header}>
            <View style={style.disc} />
            <View style={style.line} />
          </View>
          <View style={style.block} />
        </View>
      ))}
    </View>
  );
};

/**
 * The side padding of 16 and the gap of 12 equal those of the rows in `BotListRow`.
 */
const styles = createStyles((t) => ({
  list: { paddingHorizontal: 16, paddingTop: 36, gap: 12 },
  card: { padding: 12, gap: 16, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  disc: { width: 32, height: 32, borderRadius: 16, backgroundColor: t.fill },
  line: { width: 128, height: 16, borderRadius: corner.tag, backgroundColor: t.fill },
  block: { height: 120, borderRadius: corner.control, backgroundColor: t.fill },
}));
