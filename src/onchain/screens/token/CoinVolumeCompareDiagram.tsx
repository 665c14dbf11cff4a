import { View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

/** Bar with the shares of a token's bought and sold volume in US dollars. Gray without trades, or if a volume is unknown. */
export const CoinVolumeCompareDiagram = ({ bought, sold }: { bought: string; sold: string }) => {
  const style = useStyle(styles);
  const { increase, decrease } = useTheme();
  const sum = Number(bought) + Number(sold);
  return (
    <View aria-hidden style={style.bar}>
      {sum > 0 && (
        <>
          <View style={{ flexGrow: Number(bought) / sum, backgroundColor: increase }} />
          <View style={{ flexGrow: Number(sold) / sum, backgroundColor: decrease }} />
        </>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: {
    height: 4,
    flexDirection: 'row',
    gap: 2,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: t.fill,
  },
}));
