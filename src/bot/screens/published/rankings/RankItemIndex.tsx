import Medal from 'lucide-react-native/icons/medal';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

const medals = ['#D9A21B', '#8E9AAB', '#B9733A'];

/** The place of a row, from 0: medals for the first three, numbers for the others. */
export const RankItemIndex = ({ index }: { index: number }) => {
  const style = useStyle(styles);
  const color = medals[index];
  return (
    <View role="img" aria-label={String(index + 1)} style={style.place}>
      {color ? <Medal size={20} color={color} /> : <Text style={style.number}>{index + 1}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { width: 24, alignItems: 'center' },
  number: { fontSize: 14, lineHeight: 20, color: t.accentSub, fontVariant: ['tabular-nums'] },
}));
