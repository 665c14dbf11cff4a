import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';

/** Formats a term in days, such as "7 d". Terms of 0 days end today. */
export const useTermText = () => {
  const st = useStr();
  const num = useNum();
  return (days: number) =>
    days ? `${num(days)}${st('grid_order_lasting_day')}` : st('dual_v2_coin_fm_details_current_day');
};
