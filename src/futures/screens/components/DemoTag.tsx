import { useStr } from '@/base/texts/translate';
import { TagView } from '@/component/text/TagView';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Marks demo pairs whose quote coin is displayed as USDT, like that of real pairs. */
export const DemoTag = ({ symbol, quoteDisplay }: Pick<ExchangeSymbol, 'symbol' | 'quoteDisplay'>) => {
  const st = useStr();
  return isVirtualSymbol(symbol) && quoteDisplay === 'USDT' && <TagView>{st('vusd_tag')}</TagView>;
};
