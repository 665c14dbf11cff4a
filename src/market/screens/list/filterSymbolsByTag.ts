import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';

interface Rule {
  tag?: string;
  /** Leaves out pairs of the innovation zone. */
  ignoreInnovative?: boolean;
  keepLeverage?: boolean;
}

/** Tag of leveraged tokens. In `tickerTags`, the constant with this name is the id of their list, which isn't a tag. */
const leveragedTokens = 'leveraged_tokens';

/** Filters pairs by tag. Without a tag, leaves out leveraged tokens unless `keepLeverage` is set. */
export const filterSymbolsByTag = (
  symbols: readonly ExchangeSymbol[],
  { tag, ignoreInnovative, keepLeverage }: Rule,
): readonly ExchangeSymbol[] =>
  symbols.filter((symbol) => {
    const { tags } = symbol;
    if (!tags) return !tag;
    if (ignoreInnovative && isInnovativeSymbol(symbol)) return false;
    return tag ? tags.includes(tag) : keepLeverage || !tags.includes(leveragedTokens);
  });
