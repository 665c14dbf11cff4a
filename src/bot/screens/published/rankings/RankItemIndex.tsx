import Medal from 'lucide-react-native/icons/medal';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

const medals = ['#F0C24B', '#C3CCD8', '#DFA173'];
/** Color of the icon on a medal, the same in light and dark mode. */
const medalIconColor = '#292C33';

/** Position in a ranking, with medals for the first three. `index` starts at 0. */
export const RankItemIndex = ({ index }: { index: number }) => {
  const style = useStyle(styles);
  const backgroundColor = medals[index];
  return (
    <View role="img" aria-label={String(index + 1)} style={style.place}>
      {backgroundColor ? (
        <View style={[style.medal, { backgroundColor }]}>
          <Medal size={14} color={medalIconColor} />
        </View>
      ) : (
        <Text style={style.number}>{index + 1}</Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { width: 24, alignItems: 'center' },
  medal: { width: 20, height: 20, borderRadius: 10, alignItems: 'center', justifyContent: 'center' },
  number: { ...font.body, color: t.accentSub, fontVariant: ['tabular-nums'] },
}));
