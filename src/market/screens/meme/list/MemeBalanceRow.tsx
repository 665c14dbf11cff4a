/*
 * Shows a tappable summary of the user's meme coins. One array from `useMemeBalances` feeds both
 * the icons and the total, and a tap opens the tab with the full list by passing its key as the
 * `screen` parameter.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { totalValueOf, useMemeBalances } from '@/market/screens/meme/useMemeBalances';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** More would leave too little space for the value. */
const maxIcons = 4;

/**
 * Row with the user's meme coins and their total value, updated while `isActive`. Always rendered, so that the content below
 * doesn't move.
 */
export const MemeBalanceRow = ({ isActive }: { isActive: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { valueText } = useAmountFormatters();
  // Can be undefined: then no icons are drawn and `valueText` gets undefined instead of a sum. An
  // empty array is truthy, so it is still summed. The total includes coins without an icon: with
  // six coins, four icons are shown but all six count.
  const coins = useMemeBalances(isActive);
  return (
    <TouchableOpacity
      role="button"
      onPress={() => navigate('SnarlowMainPage', { screen: 'MEME_ASSETS' })}
      style={style.line}
    >
      <Text style={style.title}>{st('meme_tab_assets')}</Text>
      <View style={style.icons}>
        {coins?.slice(0, maxIcons).map(({ symbol }) => (
          <IconCoinMarket key={symbol.symbol} target={symbol.base} size={20} />
        ))}
      </View>
      <Text style={style.value}>{valueText(coins && totalValueOf(coins))}</Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/**
 * `icons` takes the free width, which keeps the value at the end even when there are no icons.
 */
const styles = createStyles((t) => ({
  line: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 16 },
  title: { ...font.body, color: t.secondary },
  icons: { flex: 1, flexDirection: 'row', gap: 4 },
  value: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'], color: t.accent },
}));
