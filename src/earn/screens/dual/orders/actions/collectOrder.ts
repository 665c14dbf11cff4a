import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { collectDual } from '@/earn/dual/orders/collectDual';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { payoutOfOrder } from '@/earn/dual/orders/payouts';
import { reportCollected } from '@/earn/dual/orders/reportCollected';
import { hasTrialMoney } from '@/earn/dual/products/annualized';
import { trialAccess } from '@/earn/dual/trial/trialFund';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { queries } from '@/network/query/queries';

/** Explains that trial money is no longer available in the user's region. */
const explainUnavailable = () =>
  AlertOb({
    title: $st('warning'),
    content: $st('trial_fund_interest_has_recovered'),
    cancelText: $st('got_it_title'),
    okText: $st('trial_fund_activity_adjustment_announcement'),
  }).subscribe((isConfirmed) => {
    const url = getHostConfig().webHost + $st('trial_fund_activity_adjustment_announcement_url');
    if (isConfirmed) navigate('link', { url });
  });

const collectTrial = async (order: DualOrder) => {
  // If the region is unknown, the server decides.
  const { white_region } = await queries.fetch(trialAccess).catch(() => ({ white_region: undefined }));
  if (white_region === false) return explainUnavailable();
  await collectDual([order], (outcome) => {
    if (outcome.status !== 'accepted') return reportCollected(outcome);
    openLazySheet(() => import('@/earn/screens/dual/trial/TrialCollectedSheet'), { order });
  });
};

/**
 * Collects the payout of an investment and shows the result. If it was converted to another coin, a sheet explains that first,
 * unless the page already does.
 */
export const collectOrder = (order: DualOrder, { isPayoutExplained }: { isPayoutExplained: boolean }) => {
  if (hasTrialMoney(order.extra)) void collectTrial(order);
  else if (isPayoutExplained || !payoutOfOrder(order)?.isConverted) void collectDual([order]);
  else openLazySheet(() => import('./DualOrderConvertGuidanceSheet'), { order });
};
