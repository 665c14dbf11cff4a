import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

const medals = ['#F0C24B', '#C3CCD8', '#DFA173'];

/** The place of a row, from 0: on a medal for the first three. */
export const RankItemIndex = ({ index }: { index: number }) => {
  const style = useStyle(styles);
  const backgroundColor = medals[index];
  return (
    <View role="img" aria-label={String(index + 1)} style={style.place}>
      <View style={backgroundColor && [style.medal, { backgroundColor }]}>
        <Text allowFontScaling={!backgroundColor} style={[style.number, backgroundColor && style.first]}>
          {index + 1}
        </Text>
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  place: { width: 24, alignItems: 'center' },
  medal: { width: 20, height: 20, borderRadius: 10, alignItems: 'center' },
  number: { ...font.body, color: t.accentSub, fontVariant: ['tabular-nums'] },
  // On metal, whatever the theme.
  first: { fontSize: 12, fontWeight: '600', color: '#292C33' },
}));
