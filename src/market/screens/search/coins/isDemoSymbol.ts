import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';

/** Whether a pair is traded with demo money. Only the demo mode offers these pairs, as they look like real ones. */
export const isDemoSymbol = ({ quote }: Pick<ExchangeSymbol, 'quote'>) => quote === VIRTUAL_CURRENCY;
