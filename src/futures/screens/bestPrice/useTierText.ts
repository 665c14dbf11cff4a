import { useStr } from '@/base/texts/translate';
import { type BBOTier, getBBOTierLabel } from '@/futures/terms/bboTiers';

/** Names a level of the order book. */
export const useTierText = () => {
  const st = useStr();
  return (tier: BBOTier): string =>
    getBBOTierLabel(tier, {
      counterparty: st('sf_bbo_direction_counterparty'),
      sameDirection: st('sf_bbo_direction_same'),
    });
};
