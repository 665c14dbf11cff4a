import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { catchError, EMPTY, exhaustMap, Subject } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { isOwnHost } from '@/component/link/qrLink';
import { showErrorToast } from '@/component/toast/toast';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { PageHeader } from '@/component/view/PageHeader';
import { WebViewPage } from '@/component/web/WebViewPage';
import { bonusKey } from '@/futures/trialFund/bonuses';
import { queries } from '@/network/query/queries';
import { isRecord } from '@/network/values';
import { textOf } from '@/trade_api/orders/fields';
import { collectBonus } from './collectBonus';

/** Anybody can write a link to this page: only our own site may ask the app for something. */
const isOwnPage = (url = '') => /^https?:/i.test(url) && URL.canParse(url) && isOwnHost(new URL(url).host);

const openBonus = () => {
  void queries.refresh(bonusKey);
  navigate('G4FBonusAiCreateOrder');
};

/** The page of a campaign, which can register the user for a task, or lead to the bonus that it has given. */
export default function G4BonusTaskWebView() {
  const st = useStr();
  const style = useStyle(styles);
  const { url } = useParams('GridV4FuturesBonusTaskPage') ?? {};
  const [tasks] = useState(() => new Subject<string>());
  useEffect(() => {
    const asked = tasks.pipe(
      // One at a time, however often the page's button is pressed.
      exhaustMap((task) =>
        collectBonus(task).pipe(
          catchError((error: unknown) => {
            showErrorToast(error);
            return EMPTY;
          }),
        ),
      ),
    );
    const listening = asked.subscribe((bonus) => {
      if (bonus !== false) openBonus();
    });
    return () => listening.unsubscribe();
  }, [tasks]);
  const hear = ({ eventName, data }: { eventName: string; data: unknown }) => {
    const told = isRecord(data) ? data : {};
    const task = eventName === 'showBonusTaskRegisterSheet' && textOf(told.bonus_task_id);
    const bonus = eventName === 'showBonusClaimSheet' && textOf(told.bonus_id);
    if (!task && !bonus) return;
    // Afterwards, the user is back here.
    if (!accountInfo.read().userId) GotoSignInOrSignUpPage();
    else if (task) tasks.next(task);
    else openBonus();
  };
  return (
    <View style={style.page}>
      <PageHeader title={st('bonus_campaign')} />
      {url && isOwnPage(url) ? (
        <WebViewPage url={url} onMessageCallback={hear} />
      ) : (
        <EmptyComponent text={st('risk_less_order_not_start')} style={{ paddingTop: 96 }} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({ page: { flex: 1, backgroundColor: t.bg } }));
