import { useDeferredValue, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { goBack, navigate, navigateTo } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { FoundExpert } from '@/community/people/experts';
import { ScreenReaderText } from '@/component/text/ScreenReaderText';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolDataV2 } from '@/market/catalogue/useSymbols';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { changeFutureSymbolInfo } from '@/market/selection/changeFutureSymbolInfo';
import { openPair } from '@/market/views/pair/openPair';
import { StreamNotice } from '@/market/views/placeholders/StreamNotice';
import { closeKeyboardOnDrag } from '@/platform/page/typing';
import { searchHistory } from './history/historyStore';
import { SearchHistory } from './history/SearchHistory';
import { FavHotSpotCoins } from './hot/FavHotSpotCoins';
import { SearchHeader } from './SearchHeader';
import { SearchResults } from './SearchResults';
import type { GridBotType, GridStrategy } from './strategies/aiStrategies';

/** For analytics: the bot form was not opened from the bot pages. */
const botCreateSource = 'APP_OTHER';

/** Selects a pair, and opens the form for a new grid bot. */
export const navigateToGridBot = (base: string, quote: string, type: GridBotType) => {
  const isSpot = type === 'spot';
  if (isSpot) changeExchangeSymbolInfo({ base, quote });
  else changeFutureSymbolInfo(`${base}/${quote}`);
  const botType = isSpot ? ExchangeOrderType.gridV5 : ExchangeOrderType.gridV4Futures;
  navigateTo('CreateBotDetails', { botType, botCreateSource });
};

const openStrategy = ({ symbol, botType }: Pick<GridStrategy, 'symbol' | 'botType'>) => {
  searchHistory.add({ symbol: symbol.symbol, botType });
  navigateToGridBot(symbol.base, symbol.quote, botType);
};

const openExpert = ({ id }: FoundExpert) => navigate('KolPage', { kolUserId: id });

/** Page for searching pairs, grid bots and experts. */
export default function HomeSearchPage() {
  const params = useParams('HomeSearchPage') ?? {};
  const st = useStr();
  // `coinOnly` hides grid bots and experts, `hideKol` only experts.
  const {
    coinOnly = false,
    hiddenHotList = false,
    // "Snarlow" stands for meme coins.
    isSnarlowSearch = false,
    hideKol = false,
    onSelect,
  } = params;
  const isPairSearch = coinOnly || isSnarlowSearch;
  const findsEverything = !isPairSearch && !hideKol;
  // Undefined for the header's default text, which names coins and pairs only.
  const { placeholder = findsEverything ? st('search_placeholder_all') : undefined } = params;
  const style = useStyle(styles);
  const isLive = usePageActive();
  const [text, setText] = useState('');
  // Deferred, so that the input field updates first.
  const query = useDeferredValue(text);
  const { symbolMap, memeSymbolData } = useSymbolDataV2();

  const openSymbol = (symbol: ExchangeSymbol) => {
    searchHistory.add({ symbol: symbol.symbol });
    // Opens the pair by default. `onSelect` is validated, as links can contain any value.
    if (typeof onSelect !== 'function') {
      openPair(symbol);
      return;
    }
    // Go back first: `onSelect` may open a page, which `goBack` would close.
    goBack();
    onSelect(symbol);
  };

  return (
    <View style={style.page}>
      <ScreenReaderText role="heading" aria-level={1}>
        {st('market_search')}
      </ScreenReaderText>
      <SearchHeader text={text} onTextChange={setText} onCancel={goBack} placeholder={placeholder} />
      {query.trim() ? (
        <SearchResults
          text={query}
          isLive={isLive}
          isSnarlowSearch={isSnarlowSearch}
          coinOnly={isPairSearch}
          hideKol={hideKol}
          onSymbol={openSymbol}
          onStrategy={openStrategy}
          onExpert={openExpert}
        />
      ) : (
        <ScrollView keyboardShouldPersistTaps="handled" {...closeKeyboardOnDrag}>
          <SearchHistory
            symbolMap={isSnarlowSearch ? memeSymbolData.map : symbolMap}
            onSymbol={openSymbol}
            onStrategy={isPairSearch ? undefined : openStrategy}
          />
          {!hiddenHotList && <FavHotSpotCoins isLive={isLive} onPress={openSymbol} />}
        </ScrollView>
      )}
      <StreamNotice />
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
}));
