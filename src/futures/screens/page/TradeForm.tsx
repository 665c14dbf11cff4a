import { Text, View } from 'react-native';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { useExplainOneClickOnce } from '@/futures/screens/oneClick/useExplainOneClickOnce';
import { useIsOneClick } from '@/futures/screens/oneClick/useIsOneClick';
import { FutureTypeBar } from '@/futures/screens/open/manual/FutureTypeBar';
import { OrderForm } from '@/futures/screens/open/manual/OrderForm';
import { OneClickForm } from '@/futures/screens/open/oneClick/OneClickForm';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** The order form for the pair's margin mode. One-click positions are a mode with a form of its own. */
export const TradeForm = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const hasAccount = useHasFuturesAccount();
  const isMulti = usePartOfUserValue(
    customAssets,
    (asset) => asset?.assets_margin_mode === 'MULTI',
    hasAccount,
  );
  const isOneClick = useIsOneClick(symbol);
  useExplainOneClickOnce(isOneClick);
  // The key discards prices and amounts of the previous pair. The page's `FormScope` keeps choices, such as the side.
  if (isOneClick) return <OneClickForm key={symbol.symbol} symbol={symbol} />;
  return (
    <View style={style.form}>
      {hasAccount && <FutureTypeBar symbol={symbol} />}
      {isMulti && isVirtualSymbol(symbol.symbol) ? (
        // Demo pairs aren't available in multi-asset mode.
        <Text style={style.tip}>{st('asset_margin_mode_multi_virtual_to_real_symbol_tip')}</Text>
      ) : (
        <OrderForm key={symbol.symbol} symbol={symbol} />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 8 },
  tip: { ...font.label, color: t.secondary },
}));
