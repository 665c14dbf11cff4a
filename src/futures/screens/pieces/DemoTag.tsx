import { useStr } from '@/base/texts/translate';
import { TagView } from '@/component/text/TagView';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { isVirtualSymbol } from '@/futures/account/customAsset';

/** Tells practice from real money where both go by the name of USDT. */
export const DemoTag = ({ symbol, quoteDisplay }: Pick<ExchangeSymbol, 'symbol' | 'quoteDisplay'>) => {
  const st = useStr();
  return isVirtualSymbol(symbol) && quoteDisplay === 'USDT' && <TagView>{st('vusd_tag')}</TagView>;
};
