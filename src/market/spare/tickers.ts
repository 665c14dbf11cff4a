// Spare: another name of `queryWholeTicker`, which belongs to the interface of this area.

import { queryWholeTicker } from '@/market/ticker/askTickers';

/** Despite its name, loads the whole ticker. */
export const querySymbolTickerPrice = queryWholeTicker;
