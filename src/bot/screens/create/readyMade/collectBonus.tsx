import { defer, map, type Observable, of, switchMap } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import {
  type BonusTaskResult,
  bonusTaskRegisterAndCollect,
  type WayOn,
} from '@/bot/create/readyMade/taskBonus';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { userChange$ } from '@/network/user/userChange';

type Refused = Extract<BonusTaskResult, { state: 'failed' }>;

const ways: Record<WayOn, { text: () => string; go: (refused: Refused) => void }> = {
  order: {
    text: () => $st('bonus_grid_see_bot'),
    go: ({ order_id = '' }) =>
      navigate('gridV4FuturesDetail', { orderId: order_id, orderType: ExchangeOrderType.gridV4Futures }),
  },
  bonus: { text: () => $st('bonus_grid_use'), go: () => navigate('G4FBonusAiCreateOrder') },
  identity: { text: () => $st('account_kyc_go_certify'), go: () => navigate('KycResultPage') },
  deposit: { text: () => $st('bonus_grid_deposit'), go: () => navigate('Deposit') },
};

/** Says why there is no bonus, and what can be done about it. No bot is created then. */
const tellRefused = (refused: Refused): Observable<false> => {
  const { text, way, failedInfo } = refused;
  const code = way || !failedInfo.length ? '' : `\nError Code: ${failedInfo.join(',')}`;
  return ask<false | (() => void)>(
    inSheet([300]),
    ({ answer, leave }) => (
      <SheetFrame
        title={$st('bonus_grid_refused')}
        actions={[
          { text: $st('button_cancel'), onPress: leave },
          ...(way ? [{ text: ways[way].text(), onPress: answer(() => ways[way].go(refused)) }] : []),
        ]}
      >
        {$st(text) + code}
      </SheetFrame>
    ),
    { ifLeft: false },
  ).pipe(
    map((go) => {
      if (go) go();
      return false;
    }),
  );
};

/** Collected, and not used yet: who backs out of the grid has the bonus for the next try. */
const collected = new Map<string, string>();
userChange$.subscribe(() => collected.clear());

/** Once a grid has used it, only the servers can tell what the task still gives. */
export const forgetBonus = (taskId: string) => collected.delete(taskId);

/** The bonus of an activity's task. */
export const collectBonus = (taskId: string): Observable<string | false> =>
  defer(() => {
    const known = collected.get(taskId);
    if (known) return of(known);
    return bonusTaskRegisterAndCollect(taskId).pipe(
      switchMap((result) => {
        if (result.state === 'failed') return tellRefused(result);
        collected.set(taskId, result.bonus_id);
        return of(result.bonus_id);
      }),
    );
  });
