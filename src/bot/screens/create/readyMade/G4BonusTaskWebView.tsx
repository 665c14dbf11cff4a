import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { readWebLink } from '@/component/link/webLink';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageHeader } from '@/component/page/PageHeader';
import { useSheets } from '@/component/sheet/appSheet';
import { NamedWebPage } from '@/component/web/NamedWebPage';
import { toOptionalText } from '@/network/answer/fields';
import { isOwnHost } from '@/network/host/ownHost';
import { isRecord } from '@/network/values';
import { showClaimSheet, showRegisterSheet } from '@/rewards/views/bonusSheets';

/** Web page of a campaign, which can open the sheets to register for a task or to claim a bonus. */
export default function G4BonusTaskWebView() {
  const st = useStr();
  const style = useStyle(styles);
  const { url } = useParams('GridV4FuturesBonusTaskPage') ?? {};
  // The address can come from any link, so only our own host may send messages to the app.
  const link = readWebLink(url);
  const isCovered = useSheets().some(({ isClosing }) => !isClosing);
  const onMessage = ({ eventName, data }: { eventName: string; data: unknown }) => {
    // The page doesn't prevent double taps.
    if (isCovered) return;
    const message = isRecord(data) ? data : {};
    const task_id = eventName === 'showBonusTaskRegisterSheet' && toOptionalText(message.bonus_task_id);
    const bonus_id = eventName === 'showBonusClaimSheet' && toOptionalText(message.bonus_id);
    // Returns to this page after signing in.
    const orgRouteInfo = { routeName: 'GridV4FuturesBonusTaskPage', routeParams: { url } };
    if (task_id) showRegisterSheet({ task_id, orgRouteInfo });
    if (bonus_id) showClaimSheet({ bonus_id, orgRouteInfo });
  };
  if (link && isOwnHost(link.host))
    return <NamedWebPage url={link.href} title={st('bonus_campaign')} onMessageCallback={onMessage} />;
  // For any other address, shows the text for campaigns that have ended.
  return (
    <View style={style.page}>
      <PageHeader title={st('bonus_campaign')} />
      <EmptyComponent text={st('risk_less_order_not_start')} style={{ paddingTop: 96 }} />
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
