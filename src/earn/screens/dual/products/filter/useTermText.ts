import { useTranslators } from '@/base/texts/numbers';

/** "7 d" */
export const useTermText = () => {
  const { $st, $num } = useTranslators();
  return (days: number) =>
    days ? `${$num(days)}${$st('grid_order_lasting_day')}` : $st('dual_v2_coin_fm_details_current_day');
};
