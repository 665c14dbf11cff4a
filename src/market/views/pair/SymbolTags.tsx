import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import { marketKindOf } from './marketKinds';
import { SymbolTag } from './SymbolTag';

/** Tags of a perpetual: whether it is coin-margined, and whether it is traded with demo money. Renders nothing for spot pairs. */
export const SymbolTags = ({ symbolInfo }: { symbolInfo: ExchangeSymbol }) => {
  const st = useStr();
  const kind = marketKindOf(symbolInfo);
  if (kind === 'spot') return null;
  return (
    <>
      <SymbolTag text={st(kind === 'perpetual' ? 'futures_perpetual_short' : 'symbol.perp.coin.display')} />
      {symbolInfo.quote === VIRTUAL_CURRENCY && <SymbolTag text={st('symbol_practice')} />}
    </>
  );
};
