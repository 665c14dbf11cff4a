import { View } from 'react-native';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useVipServiceInfo } from '@/account/vip/serviceWindow';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonCard } from '@/component/loading/SkeletonCard';
import { TryAgain } from '@/component/loading/TryAgain';
import { useQuery } from '@/network/query/useQuery';
import { Emblem } from './Emblem';
import { EmblemInfo } from './EmblemInfo';
import { LevelFees } from './LevelFees';
import { useVipTrialSheet } from './useVipTrialSheet';

/** Without the default data, which would be wrong on this page. */
const membershipQuery = {
  key: ['membership'],
  ask: () => AccountManager.shared.getMembership({ useDefaultDataOnError: false }),
};

const Level = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { vipServiceInfo } = useVipServiceInfo();
  const showOffer = useVipTrialSheet();
  const { data: membership, isLoading, error, refetch } = useQuery(membershipQuery);
  if (!membership && !isLoading)
    return <TryAgain text={st('vip_failed')} error={error} onRetry={refetch} style={{ paddingTop: 72 }} />;
  if (!membership)
    return (
      <View role="status" aria-label={st('common_loading')} style={style.loading}>
        <Emblem level="none" />
        <View style={style.skeleton}>
          <SkeletonCard height={280} />
        </View>
      </View>
    );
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
