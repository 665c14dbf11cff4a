import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { FullScreenLoading } from '@/component/view/LoadingView';
import { useQuery } from '@/network/query/useQuery';
import { AccountManager } from '../../manager/AccountManager';
import { useAccountInfo } from '../../state/accountHooks';
import { displayNickname } from '../../state/displayAccount';
import { AccountFormPage } from '../../views/AccountFormPage';
import { useVipServiceInfo } from '../../vip/serviceWindow';
import { EmblemInfo } from './EmblemInfo';
import { VipLevels } from './VipLevels';
import { VipTableView } from './VipTableView';
import { useVipTrialSheet } from './VipTrialSheet';

/** Without the usual stand-in: a page about the level shows none that was made up. */
const known = {
  key: ['membership'],
  ask: () => AccountManager.shared.getMembership({ useDefaultDataOnError: false }),
};

const Level = () => {
  const st = useStr();
  const style = useStyle(styles);
  const account = useAccountInfo();
  const { vipServiceInfo } = useVipServiceInfo();
  const showOffer = useVipTrialSheet();
  const { data: membership, isFetching, refetch } = useQuery(known);
  if (!membership && !isFetching)
    return (
      <EmptyComponent
        text={st('vip_failed')}
        buttonText={st('common_try_again')}
        onPress={() => void refetch()}
        style={{ paddingTop: 72 }}
      />
    );
  if (!membership) return <FullScreenLoading />;
  return (
    <>
      <EmblemInfo level={membership.vipLevel} onApply={vipServiceInfo && (() => showOffer(vipServiceInfo))} />
      <Text style={style.text}>{st('vip_text', { name: displayNickname(account) })}</Text>
      <VipTableView membership={membership} />
      <Text style={style.text}>{st('vip_note')}</Text>
      <VipLevels />
    </>
  );
};

/** The user's membership level, and what it saves. */
export default function VipDetailPage() {
  const st = useStr();
  return (
    <AccountFormPage title={st('vip_title')}>
      <Level />
    </AccountFormPage>
  );
}

const styles = createStyles((t) => ({
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
