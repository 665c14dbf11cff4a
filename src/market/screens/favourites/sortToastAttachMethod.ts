import type { PlainMessageId, Translate } from '@/base/texts/translate';
import type { SymbolSortKey } from '@/market/selection/sorting';

const columns: Record<SymbolSortKey, PlainMessageId> = {
  pair: 'market_column_pair',
  price: 'market_column_price',
  changed: 'market_column_change',
  vol: 'market_column_volume',
  baseVol: 'market_column_volume',
  quoteVol: 'market_column_volume',
  marketCap: 'market_column_cap',
  fundingFee: 'market_column_funding',
  onlineAt: 'market_column_listed',
};

/** Says that a column decides the order of the favourites, so that an order by hand is not kept. */
export const sortToastAttachMethod = (translate: Translate, sortKey: SymbolSortKey): string =>
  translate('fav_list_sorted_toast', { column: translate(columns[sortKey]) });
