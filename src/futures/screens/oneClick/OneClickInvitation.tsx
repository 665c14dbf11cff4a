import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { Card } from '@/component/layout/Card';
import { setSymbolMarginType } from '@/futures/account/symbolSettings';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import { ownBalance } from '@/futures/open/investmentSource';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { scrollFuturesPageTop } from '@/order/tradePage';
import { useIsOneClick } from './useIsOneClick';

interface Props {
  symbol: ExchangeSymbol;
  isActive: boolean;
}

/** Introduces one-click positions to users of the manual form who have none. */
export const OneClickInvitation = ({ symbol, isActive }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const hasAccount = useHasFuturesAccount();
  // With `undefined`, the list contains both open positions and orders that are still waiting for their price.
  const orders = useActiveOrderList(undefined, isActive && hasAccount);
  const isOneClick = useIsOneClick(symbol);
  if (!hasAccount || isOneClick || orders?.length !== 0) return null;
  // `COMPLETELY_ISOLATED` is the one-click mode. `own`: the next position uses the user's balance, not a bonus chosen earlier.
  const openOneClickForm = async () => {
    scrollFuturesPageTop(symbol.symbol);
    const { status } = await setSymbolMarginType({ symbol: symbol.symbol, mode: 'COMPLETELY_ISOLATED' });
    if (status === 'accepted') selectInvestmentSource(ownBalance);
  };
  return (
    <Card style={style.card}>
      <View style={style.texts}>
        <Text style={style.title}>{st('futures_multi_empty_content')}</Text>
        <Text style={style.text}>{st('futures_multi_empty_content2')}</Text>
      </View>
      <VButton text={st('futures_multi_empty_button')} onPress={() => void openOneClickForm()} />
    </Card>
  );
};

const styles = createStyles((t) => ({
  card: {
    marginHorizontal: 16,
    marginTop: 16,
    padding: 16,
    gap: 12,
  },
  texts: { gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.label, color: t.secondary },
}));
