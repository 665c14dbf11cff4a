/*
 * Loads the user's membership and shows one of three states: a retry after a failure, a
 * placeholder while loading, or the level with its fees. `Level` holds the query and its states,
 * so the page's frame and title stay in place while they change. An individual offer, if there is
 * one, adds an action that opens its sheet.
 */
import { View } from 'react-native';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useVipServiceInfo } from '@/account/vip/serviceWindow';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { useQuery } from '@/network/query/useQuery';
import { EmblemInfo } from './EmblemInfo';
import { LevelFees } from './LevelFees';
import { useVipTrialSheet } from './useVipTrialSheet';
import { VipBadge } from './VipBadge';

/** Returns undefined after an error, as the stored or default level could be wrong. */
const membershipQuery = {
  key: ['membership'],
  queryFn: () => AccountManager.shared.getMembership({ useDefaultDataOnError: false }),
};

const Level = () => {
  const st = useStr();
  const style = useStyle(styles);
  // An individual offer, which most users don't have.
  const { vipServiceInfo } = useVipServiceInfo();
  // This hook and the query have to stay above the early returns, as React needs the same hooks in
  // each render.
  const showOffer = useVipTrialSheet();
  const { data: membership, isLoading, error, refetch } = useQuery(membershipQuery);
  // A failed request resolves to undefined, so the check is for missing data and not for `error`.
  // While `membership` is set, neither early return applies, even during a reload.
  if (!membership && !isLoading)
    return <InlineRetry error={error} onRetry={refetch} style={{ paddingTop: 72 }} />;
  if (!membership)
    return (
      <View role="status" aria-label={st('common_loading')} style={style.loading}>
        <VipBadge level="none" />
        <View style={style.skeleton}>
          <SkeletonCard height={280} />
        </View>
      </View>
    );
  // `onApply` is a function only if there is an offer; otherwise it gets the empty
  // `vipServiceInfo` itself.
  return (
    <EmblemInfo level={membership.vipLevel} onApply={vipServiceInfo && (() => showOffer(vipServiceInfo))}>
      <LevelFees membership={membership} />
    </EmblemInfo>
  );
};

/** The user's VIP level and its benefits. */
export default function VipDetailPage() {
  const st = useStr();
  return (
    <AccountFormPage title={st('vip_title')}>
      <Level />
    </AccountFormPage>
  );
}

const styles = createStyles(() => ({
  loading: { alignItems: 'center', paddingTop: 16 },
  // Leaves space for the level's name and benefits.
  skeleton: { alignSelf: 'stretch', marginTop: 104 },
}));
