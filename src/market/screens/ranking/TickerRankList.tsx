/*
 * Ranks the pairs of the exchange by price change and keeps the ranking up to date while the page
 * is active. The tickers and the symbol catalogue go into useTickerRank, which returns the rows in
 * their order. Each row then turns its ticker into the texts that RankingRow expects.
 */
import { usePageActive } from '@/base/activity/usePageActive';
import { useValueText } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { RefreshFlatList } from '@/component/list/RefreshFlatList';
import { RefreshState } from '@/component/list/RefreshState';
import { useSymbolAll, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { priceFormat } from '@/market/pair/priceFormat';
import { useTickerRank } from '@/market/ranking/useTickerRank';
import type { Ticker } from '@/market/ticker/Ticker';
import { useAllTicker } from '@/market/ticker/useAllTicker';
import { RankingRow } from './RankingRow';

/** Milliseconds between updates. */
const updateInterval = 2000;

/**
 * Looks up the pair for its display names and price format. The volume is converted before
 * formatting: 1000 coins at a fiat value of 2.5 are shown as 2500. A price that is not finite
 * becomes two dashes, as RankingRow prints the text unchanged.
 */
const TickerRankItem = ({ ticker }: { ticker: Ticker }) => {
  const num = useNum();
  const valueText = useValueText();
  const { symbol, base, quote, latest, baseVol, fiat, changePercent } = ticker;
  const pair = useSymbolInfo(symbol);
  // Without a catalogue entry, or without display names in it, the names from the ticker are used.
  const { baseDisplay = base, quoteDisplay = quote } = pair ?? {};
  return (
    <RankingRow
      coin={baseDisplay}
      quote={quoteDisplay}
      // The volume in US dollars, which makes all quote coins comparable.
      detail={valueText(Number(baseVol) * fiat, { short: true })}
      price={Number.isFinite(latest) ? num(latest, priceFormat(pair)) : '--'}
      change={changePercent}
      pairKey={symbol}
    />
  );
};

/** Ranking of pairs by their displayed price change. `descending`: the highest rise comes first, otherwise the deepest fall. */
export const TickerRankList = ({ descending }: { descending: boolean }) => {
  const tickers = useAllTicker({ isActive: usePageActive(), interval: updateInterval });
  const ranked = useTickerRank(descending, tickers, useSymbolAll());
  // An empty ranking is taken as still loading, so it shows the refresh indicator and no failure.
  // The symbol is the key, so a row follows its pair when the order changes.
  return (
    <RefreshFlatList
      data={ranked}
      keyExtractor={({ symbol }) => symbol}
      refreshState={ranked.length ? RefreshState.Idle : RefreshState.HeaderRefreshing}
      renderItem={({ item }) => <TickerRankItem ticker={item} />}
    />
  );
};
