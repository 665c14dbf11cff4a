import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';

/** Traded with play money. Such a pair looks like the real one, so that only the demo mode offers it. */
export const isDemoSymbol = ({ quote }: Pick<ExchangeSymbol, 'quote'>) => quote === VIRTUAL_CURRENCY;
