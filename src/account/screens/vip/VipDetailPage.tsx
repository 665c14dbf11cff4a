import Crown from 'lucide-react-native/icons/crown';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { FullScreenLoading } from '@/component/view/LoadingView';
import { useQuery } from '@/network/query/useQuery';
import { AccountManager } from '../../manager/AccountManager';
import { useAccountInfo } from '../../state/accountHooks';
import { displayNickname } from '../../state/displayAccount';
import { AccountFormPage } from '../../views/AccountFormPage';
import { centredTitle } from '../../views/centredTexts';
import { RoundPicture } from '../../views/RoundPicture';
import { useVipServiceInfo } from '../../vip/serviceWindow';
import { vipName } from '../../vip/vipName';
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
      <View style={style.top}>
        <RoundPicture icon={Crown} size={112} />
        <Text role="heading" style={style.title}>
          {vipName(st, membership.vipLevel)}
        </Text>
        <Text style={style.text}>{st('vip_text', { name: displayNickname(account) })}</Text>
      </View>
      <VipTableView membership={membership} />
      <Text style={style.text}>{st('vip_note')}</Text>
      {vipServiceInfo && <VButton text={st('vip_offer')} onPress={() => showOffer(vipServiceInfo)} />}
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
  top: { alignItems: 'center', gap: 8, paddingTop: 24 },
  title: { ...centredTitle(t), fontWeight: '700' },
  text: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
}));
