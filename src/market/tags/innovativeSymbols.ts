import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Marks the pairs of the innovation zone: young coins whose prices move a lot. */
export const innovativeSymbolTag = 'innovative';

export const isInnovativeSymbol = ({ tags = [] }: Pick<ExchangeSymbol, 'tags'>): boolean =>
  tags.includes(innovativeSymbolTag);
