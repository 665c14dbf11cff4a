/*
 * Decides whether a published bot's page gets the lock-fund sections, and reports when they
 * appear. The hooks run for other bots too, as hooks can't be conditional, so the check of the
 * kind is repeated in the effect's condition and in the result.
 */
import { useEffect } from 'react';
import { View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { isLockFund } from '@/bot/published/lockFund/checkIsGridV4Eb';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { lazyView } from '@/component/loading/lazyView';
import { report } from '@/network/report/analytics';
import { LockFundReport } from './LockFundReport';

const EBBotProfitProbability = lazyView(
  async () => (await import('./EBBotProfitProbability')).EBBotProfitProbability,
  { name: 'EBBotProfitProbability' },
).View;

const section = { paddingHorizontal: 16, gap: 24 };

/**
 * Additional sections for lock-fund grids ("EB" in names): long-term grids whose coin balance is part of their result. Renders
 * nothing for other bots.
 */
export const LockFund = ({ bot: { order } }: { bot: PublishedBot }) => {
  const isVisible = usePageActive();
  // Becomes false when the page is left, so returning to it sends the report again.
  const isShown = isVisible && isLockFund(order);
  useEffect(() => {
    if (isShown) report('ebspot_copypage_appear', { data: order.id });
  }, [isShown, order.id]);
  return (
    isLockFund(order) && (
      <View style={section}>
        <LockFundReport bot={order} isVisible={isVisible} />
        <EBBotProfitProbability />
      </View>
    )
  );
};
