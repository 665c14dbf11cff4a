import { View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { readWebLink } from '@/component/link/webLink';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageHeader } from '@/component/page/PageHeader';
import { useSheets } from '@/component/sheet/appSheet';
import { NamedWebPage } from '@/component/web/NamedWebPage';
import { textOf } from '@/network/answer/fields';
import { isOwnHost } from '@/network/host/ownHost';
import { isRecord } from '@/network/values';
import { showClaimSheet, showRegisterSheet } from '@/rewards/views/bonusSheets';

/** The page of a campaign, which can register the user for a task, or lead to the bonus that it has given. */
export default function G4BonusTaskWebView() {
  const st = useStr();
  const style = useStyle(styles);
  const { url } = useParams('GridV4FuturesBonusTaskPage') ?? {};
  // Anybody can write a link to this page: only our own site may ask the app for something.
  const link = readWebLink(url);
  const isCovered = useSheets().some(({ isClosing }) => !isClosing);
  const hear = ({ eventName, data }: { eventName: string; data: unknown }) => {
    // Pages don't hold back a second tap.
    if (isCovered) return;
    const told = isRecord(data) ? data : {};
    const task_id = eventName === 'showBonusTaskRegisterSheet' && textOf(told.bonus_task_id);
    const bonus_id = eventName === 'showBonusClaimSheet' && textOf(told.bonus_id);
    // Whoever signs in first is back here afterwards.
    const orgRouteInfo = { routeName: 'GridV4FuturesBonusTaskPage', routeParams: { url } };
    if (task_id) showRegisterSheet({ task_id, orgRouteInfo });
    if (bonus_id) showClaimSheet({ bonus_id, orgRouteInfo });
  };
  if (link && isOwnHost(link.host))
    return <NamedWebPage url={link.href} title={st('bonus_campaign')} onMessageCallback={hear} />;
  return (
    <View style={style.page}>
      <PageHeader title={st('bonus_campaign')} />
      <EmptyComponent text={st('risk_less_order_not_start')} style={{ paddingTop: 96 }} />
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
