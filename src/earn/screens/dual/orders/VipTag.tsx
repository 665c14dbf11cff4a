import { TagView } from '@/component/text/TagView';
import type { DualInvestTag } from '@/earn/dual/terms';

/** Marks investments at the higher rates for VIP users. Only their bots have a tag of their own. */
export const VipTag = ({ tag }: { tag?: DualInvestTag | 'unknown' }) =>
  tag === 'vipDualCoinAuto' && <TagView>VIP</TagView>;
