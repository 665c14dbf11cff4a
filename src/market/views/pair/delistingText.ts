import type { Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isPendingOff } from '@/market/pair/isPendingOff';
import { nameWithMarket } from '@/market/pair/nameWithMarket';
import { DateUtils } from '@/network/date/DateUtils';

/** Says when the pair will be delisted. Undefined if that isn't announced. */
export const delistingText = (symbol: ExchangeSymbol, st: Translate): string | undefined =>
  symbol.off_at !== undefined && isPendingOff(symbol)
    ? st('pair_delisting', {
        pair: nameWithMarket(symbol, st),
        time: DateUtils.dateFormatter(symbol.off_at, 'YEAR_MINUTE'),
      })
    : undefined;
