import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Tag of the pairs in the innovation zone: new coins with volatile prices. */
export const innovativeSymbolTag = 'innovative';

export const isInnovativeSymbol = ({ tags = [] }: Pick<ExchangeSymbol, 'tags'>): boolean =>
  tags.includes(innovativeSymbolTag);
