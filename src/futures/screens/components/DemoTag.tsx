import { useStr } from '@/base/texts/translate';
import { TagView } from '@/component/text/TagView';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Tells practice from real money where both go by the name of USDT. */
export const DemoTag = ({ symbol, quoteDisplay }: Pick<ExchangeSymbol, 'symbol' | 'quoteDisplay'>) => {
  const st = useStr();
  return isVirtualSymbol(symbol) && quoteDisplay === 'USDT' && <TagView>{st('vusd_tag')}</TagView>;
};
