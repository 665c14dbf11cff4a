import { useStr } from '@/base/texts/translate';
import { type BBOTier, getBBOTierLabel } from '@/futures/terms/bboTiers';

/** Returns a function that names an order book level. */
export const useTierText = () => {
  const st = useStr();
  return (tier: BBOTier): string =>
    getBBOTierLabel(tier, {
      counterparty: st('sf_bbo_direction_counterparty'),
      sameDirection: st('sf_bbo_direction_same'),
    });
};
