import { Text } from 'react-native';
import { useInitializedAccountInfoUserId, useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { useAmountTexts } from '../balances/accountCurrency';
import { useBalancesFull } from '../balances/fullBalance';

const Balance = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { valueText } = useAmountTexts();
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  return (
    <TouchableOpacity onPress={() => navigate('AccountPageV2')} style={style.row}>
      <Text style={style.text}>{st('assets_title')}</Text>
      <Text numberOfLines={1} style={style.value}>
        {valueText(snapshot?.total_in_usdt)}
      </Text>
      <ForwardArrow size={16} color={secondary} />
    </TouchableOpacity>
  );
};

/** What the user has, in one line that leads to all of it; a word of welcome for guests, once it is known that they are. */
export const HomeBalance = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { isInitialized, userId } = useInitializedAccountInfoUserId();
  if (useIsLogin()) return <Balance />;
  return isInitialized && !userId ? <Text style={style.text}>{st('home_welcome')}</Text> : null;
};

const styles = createStyles((t) => ({
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
  value: {
    flexShrink: 1,
    fontSize: 16,
    lineHeight: 22,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
