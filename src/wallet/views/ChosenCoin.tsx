/*
 * Shows the icon and both names of the selected coin in a single button that spans the row. It
 * keeps no selection itself: a tap only calls `onPress`, and the parent passes the new `coin`.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import type { ChainCoin } from '@/wallet/coins/chainCoin';

/** Selected coin of a form. A tap changes it. */
export const ChosenCoin = ({ coin, onPress }: { coin: ChainCoin; onPress: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // The icon is looked up by `coinName`, while the texts come from `display_name` and `fullName`,
  // so a change to one doesn't affect the others.
  return (
    <TouchableOpacity onPress={onPress} style={style.row}>
      <IconCoinMarket target={coin.coinName} size={32} />
      <View style={style.names}>
        <Text style={style.name}>{coin.display_name}</Text>
        <Text style={style.small}>{coin.fullName}</Text>
      </View>
      <Text style={style.small}>{st('deposit_change_coin')}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * `names` takes the width left over, which keeps the label and the arrow at the end of the row.
 * `minHeight` lets the row grow with larger fonts.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 56, flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1, gap: 2, alignItems: 'flex-start' },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  small: { ...font.label, color: t.secondary },
}));
