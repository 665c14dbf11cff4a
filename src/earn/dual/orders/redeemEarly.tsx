import {
  catchError,
  defaultIfEmpty,
  exhaustMap,
  filter,
  firstValueFrom,
  map,
  type Observable,
  of,
  takeUntil,
  timer,
} from 'rxjs';
import { $num } from '@/base/texts/numbers';
import { $st, type Translate, useStr } from '@/base/texts/translate';
import { useEachMinute } from '@/bot/card/minuteClock';
import { useBusy } from '@/change/busy';
import { change, type Tools } from '@/change/change';
import { type End, tellEnd } from '@/change/tellEnd';
import { useStood } from '@/change/useStood';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { CommitRedeemStatus, DCMV2, type RedeemReply } from '@/earn/dual/DCMV2';
import { sideOf } from '@/earn/dual/figures';
import { isLent } from '@/earn/dual/products/annualized';
import { refreshDual } from '@/earn/dual/refreshDual';
import {
  DualCoinType,
  DualInvestmentStatus,
  type DualOrderRecord,
  DualOrderRedeemState,
  type DualRedemption,
  DualSettlementStatus,
  isBeingPlaced,
} from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { hour, second } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { callOff } from '@/order/submit/callOff';

/**
 * In its last hour an investment can only be waited for, and money that was lent is put in until the end. Where the end isn't
 * known, the server says whether it is too late.
 */
export const isOrderEarlyRedeemable = (order: DualOrderRecord): boolean =>
  order.investment_state === DualInvestmentStatus.FILLED &&
  order.settlement_state === DualSettlementStatus.UNSETTLED &&
  !order.redeem_state &&
  !isLent(order.extra) &&
  !(order.expire_time - now() <= hour);

/** "2 days", and "5 hours" on the last one. */
export const formatExpireTime = (expireTime: number, t: Translate): string => {
  const hours = Math.floor((expireTime - now()) / hour);
  if (Number.isNaN(hours)) return '--';
  return hours >= 24
    ? t('common_time_days', { day: Math.floor(hours / 24) })
    : t('common_time_hour', { hour: hours });
};

/** What leaving now pays, in the coin that was put in. */
export const getRedeemInfo = (order: DualOrderRecord, redemption: DualRedemption) => {
  const { coin, decimals } = sideOf(order, order.dual_type);
  const { redeem_base_amount, redeem_currency_amount } = redemption;
  const isBase = order.dual_type === DualCoinType.base;
  return { finalSettlement: (isBase ? redeem_base_amount : redeem_currency_amount) ?? 'NaN', coin, decimals };
};
type RedeemInfo = ReturnType<typeof getRedeemInfo>;
const isKnown = ({ finalSettlement }: RedeemInfo) => !Number.isNaN(Number(finalSettlement));

const Decline = ({ text, onNo, onYes }: { text: string; onNo: () => void; onYes: () => void }) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('dual_redeem_less_title')}
      actions={[
        { text: st('button_cancel'), onPress: onNo },
        { text: st('dual_redeem_anyway'), onPress: onYes },
      ]}
    >
      {text}
    </SheetFrame>
  );
};

/** What the user has seen is more than what it pays by now. */
export const declineText = ({ coin, decimals, finalSettlement }: RedeemInfo, old: string): string => {
  const show = (value: string) => $num(value, { precision: decimals });
  return $st('dual_v2_redeem_confirm_profit_decline_content', {
    invest_coin: coin,
    old: show(old),
    new: show(finalSettlement),
  });
};
const agreeToLess = (text: string): Observable<boolean> =>
  ask<boolean>(inSheet(), ({ answer, leave }) => <Decline text={text} onNo={leave} onYes={answer(true)} />, {
    ifLeft: false,
    kind: 'dualRedeem',
  });

/** What ended early has paid, or will: it isn't always seen at once. */
export interface Redeemed {
  isSeen: boolean;
}
/** Looks whether an investment has ended. A look that fails ends the wait: the user knows as much as before. */
const isSeenSoon = (isRedeemed: () => Observable<boolean>): Promise<boolean> =>
  firstValueFrom(
    timer(second, second).pipe(
      exhaustMap(isRedeemed),
      filter(Boolean),
      takeUntil(timer(5 * second)),
      catchError(() => of(false)),
      defaultIfEmpty(false),
    ),
  );

interface Way {
  send: (request: { redeem_amount: string }, once: string) => Observable<RedeemReply>;
  isRedeemed: () => Observable<boolean>;
  /** What of a payment is the user's own, where somebody else gets a part of it. */
  own?: { shown: string; of: (paid: DualRedemption) => string };
}
/**
 * Ends an investment before its time. If that pays less than the user has agreed to, they are asked again: each time the newest
 * figure goes out, and the service checks that one, too.
 */
export const redeemSteps = async (
  order: DualOrderRecord,
  shown: string,
  { send, isRedeemed, own }: Way,
  tools: Tools,
): Promise<Redeemed> => {
  const sendOnce = (redeem_amount: string) =>
    tools.send(
      (once) => send({ redeem_amount }, once),
      () =>
        isRedeemed().pipe(
          map((is): RedeemReply | undefined => (is ? { status: CommitRedeemStatus.SUCCESS } : undefined)),
        ),
    );
  let agreed = { paid: shown, own: own?.shown ?? shown };
  let reply = await sendOnce(agreed.paid);
  while (reply.status === CommitRedeemStatus.PROFIT_DECLINE) {
    const told = reply.currentRefundInfo;
    const latest =
      told && isKnown(getRedeemInfo(order, told))
        ? told
        : await firstValueFrom(DCMV2.redemption(order.client_dual_id));
    const info = getRedeemInfo(order, latest);
    const next = { paid: info.finalSettlement, own: own ? own.of(latest) : info.finalSettlement };
    const less = { ...info, finalSettlement: next.own };
    // Nobody agrees to less without knowing how much.
    if (!isKnown(info) || !isKnown(less)) throw { message: $st('dual_redeem_too_late') };
    await tools.ask(agreeToLess(declineText(less, agreed.own)));
    agreed = next;
    reply = await sendOnce(agreed.paid);
  }
  return { isSeen: await isSeenSoon(isRedeemed) };
};

export const tellRedeemed = (end: End<Redeemed>) => {
  refreshDual();
  const isPaid = end.end === 'accepted' && end.reply.isSeen;
  tellEnd($st(isPaid ? 'dual_redeemed' : 'earn_redeem_on_its_way'))(end);
};

export const orderInWork = (id: string) => `dual/${id}`;

export const redeemEarly = (order: DualOrderRecord, shown: string): Promise<End<Redeemed>> => {
  const { client_dual_id } = order;
  return change({
    thing: orderInWork(client_dual_id),
    what: 'redeem',
    choice: { client_dual_id, shown },
    sameBy: (choice) => choice.client_dual_id,
    steps: (choice, tools) =>
      redeemSteps(
        order,
        choice.shown,
        {
          send: (request, once) => DCMV2.redeem({ client_dual_id, ...request }, once),
          isRedeemed: () =>
            DCMV2.queryInvestInfo(order).pipe(
              map(({ redeem_state }) => redeem_state === DualOrderRedeemState.REDEEMED),
            ),
        },
        tools,
      ),
    tell: tellRedeemed,
  });
};

/** Takes an order back that is still being placed. */
export const cancelDual = (order: DualOrderRecord): Promise<End> =>
  change({
    thing: orderInWork(order.client_dual_id),
    what: 'cancel',
    choice: order.client_dual_id,
    steps: (id, tools) =>
      callOff(tools, {
        request: (once) => DCMV2.cancel(id, once),
        isCalledOff: () =>
          DCMV2.queryInvestInfo(order).pipe(
            map((found) =>
              isBeingPlaced(found) ? undefined : found.investment_state === DualInvestmentStatus.CANCELLED,
            ),
          ),
      }),
    tell: (end) => {
      refreshDual();
      tellEnd($st('dual_cancelled'))(end);
    },
  });

/** What leaving an investment now would pay, by hand or in a bot's round, while it can be left. */
export const useRedemption = (order: DualOrderRecord) => {
  const st = useStr();
  const { client_dual_id, expire_time } = order;
  // The last hour may begin while this is open.
  useEachMinute();
  const isTooLate = !isOrderEarlyRedeemable(order);
  const { data, error, refetch } = useQuery({
    key: ['earnDual', 'redemption', client_dual_id],
    ask: () => DCMV2.redemption(client_dual_id),
    enabled: !isTooLate,
    pollEvery: 10_000,
  });
  const info = data && getRedeemInfo(order, data);
  return {
    isTooLate,
    redemption: data,
    info: info && isKnown(info) && !isTooLate ? info : undefined,
    error: error ?? undefined,
    refetch,
    timeLeft: formatExpireTime(expire_time, st),
  };
};

/** All that a sheet needs for leaving an investment early that was made by hand. */
export const useDCManualRedeemProcessor = (order: DualOrderRecord) => {
  const { info, ...about } = useRedemption(order);
  const paid = info?.finalSettlement;
  const meant = useStood(paid, paid);
  return {
    ...about,
    info,
    isBusy: useBusy(orderInWork(order.client_dual_id)),
    redeem: () => {
      const shown = meant();
      return info && shown !== undefined ? redeemEarly(order, shown) : undefined;
    },
  };
};
