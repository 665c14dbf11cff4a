import type { PlainMessageId } from '@/base/texts/translate';
import { type Sorting, SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import type { CoinEncyclopedia } from '@/market/tags/coinInformation';
import type { Ticker } from '@/market/ticker/Ticker';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';

/** Tabs of the meme coin market, which the servers call "Snarlow". SNAR_LOW_PICKS are the user's favourites. */
export const MemeSymbolListType = stringEnum(
  'SNAR_LOW_RANK',
  'SNAR_LOW_MARKET_CAP',
  'SNAR_LOW_LATEST',
  'SNAR_LOW_PICKS',
);
export type MemeSymbolListType = keyof typeof MemeSymbolListType;

interface MemeTab extends Sorting<SymbolSortKey> {
  title: PlainMessageId;
}

const { desc } = SortMethod;

/** Titles and default sorting of the lists. */
export const memeTabs: Record<MemeSymbolListType, MemeTab> = {
  SNAR_LOW_RANK: { title: 'meme.market.rank.title', key: SymbolSortKey.changed, method: desc },
  SNAR_LOW_MARKET_CAP: { title: 'meme.market.market.title', key: SymbolSortKey.marketCap, method: desc },
  SNAR_LOW_LATEST: { title: 'meme.market.latest.title', key: SymbolSortKey.onlineAt, method: desc },
  SNAR_LOW_PICKS: { title: 'meme.market.picks.title', key: SymbolSortKey.changed, method: desc },
};

/** Market capitalization in US dollars. Undefined if the price or the supply is unknown. */
export const marketCapOf = (
  coin: CoinEncyclopedia | undefined,
  ticker: Pick<Ticker, 'fiat'> | undefined,
): number | undefined => {
  const supply = Number(coin?.circulate);
  if (!ticker || !(supply > 0) || !Number.isFinite(ticker.fiat)) return undefined;
  return new SafeDecimal(supply).times(ticker.fiat).toNumber();
};
