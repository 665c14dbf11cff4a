import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useLocale, useStr } from '@/base/texts/translate';
import type { DegenTag, WalletPerson } from '@/onchain/records/traders';

export type Tagged = Partial<Pick<WalletPerson, 'tag' | 'ranking' | 'realized_pnl' | 'followers_count'>>;

const titles: Record<DegenTag, PlainMessageId> = { kol: 'kol', vc: 'vc', smart_degen: 'smart_degen' };

/** Whoever ranks below isn't told apart. */
const lastOfTop = 100;

/** What somebody goes by, and what they have made of their money; nothing for what isn't known, or is no gain. */
export const useTagTexts = () => {
  const st = useStr();
  const num = useNum();
  const locale = useLocale();
  return ({ tag, ranking = 0, realized_pnl }: Tagged) => {
    const title = tag && st(titles[tag]);
    const name = locale === 'en' ? title?.split(' ')[0] : title;
    const isTop = ranking > 0 && ranking <= lastOfTop;
    // What would read 0 is no gain.
    const multiple = Number(Number(realized_pnl).toFixed(2));
    return {
      kind: name && isTop ? st('onchain_tag_top', { tag: name }) : name,
      gain: multiple > 0 ? st('onchain_tag_pnl', { multiple: num(multiple) }) : undefined,
    };
  };
};
