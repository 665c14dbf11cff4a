import { useRef } from 'react';
import { View } from 'react-native';
import { goBack, navigateTo } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { PageHeader } from '@/component/page/PageHeader';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { ItemList } from '@/market/screens/picker/list/ItemList';
import { FBSelectedSymbol } from '@/market/selection/FBSelectedSymbol';

/** Page for selecting the coin-margined pair of a new futures grid. */
export default function CoinMarginSymbolPicker() {
  const { onSymbolPickResult } = useParams('CoinMarginSymbolPicker') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const isPicked = useRef(false);
  const pick = (symbolInfo: ExchangeSymbol) => {
    if (typeof onSymbolPickResult !== 'function') {
      // Opened without a callback: continues to the form for a new bot, which reads the pair from `FBSelectedSymbol`.
      FBSelectedSymbol.setGFCMSymbolInfo({ symbolInfo });
      navigateTo('CreateBotDetails', {
        botType: ExchangeOrderType.gridV4Futures,
        from: 'CoinMarginSymbolPicker',
      });
      return;
    }
    // Ignore a second tap, which would also close the page below.
    if (isPicked.current) return;
    isPicked.current = true;
    onSymbolPickResult(symbolInfo);
    goBack();
  };
  return (
    <View style={style.page}>
      <PageHeader title={st('symbol_picker_title')} />
      <ItemList
        focus
        isFutures
        enableMaxLeverage
        pageKey={TickerPageName.FUTURE_COIN_STANDARD}
        onItemClick={pick}
      />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
