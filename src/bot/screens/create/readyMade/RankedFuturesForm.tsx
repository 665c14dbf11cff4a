import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { useFutureGridMoveIndicatorInfo } from '@/bot/futuresGrid/movingRange';
import { isCopyType } from '@/bot/read/follows';
import { LeaderSettings } from '@/bot/screens/copy/LeaderSettings';
import { ownSettingsOpener } from '@/bot/screens/copy/ownSettings';
import { GridSlippageRow } from '@/bot/screens/create/components/GridSlippageRow';
import { draftOf, trendOf } from '@/bot/screens/create/futuresGrid/futuresDraft';
import { emptyRange } from '@/bot/screens/create/futuresGrid/useShape';
import { CateType } from '@/bot/terms';
import { useChoice } from '@/component/form/FormScope';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { INVEST_COIN, useBonusesFor } from '@/rewards/bonuses/bonuses';
import { MissingBonusNotice } from './MissingBonusNotice';
import { PresetGridForm } from './PresetGridForm';
import { StrategyInfoView } from './StrategyInfoView';
import { useStartWithBonus } from './useStartWithBonus';
import { withStartReport } from './withStartReport';

/**
 * What the user can pay a new grid with: their own money, or a bonus that the exchange gives for one grid. By default, the first
 * payment is selected. It is undefined if there is none.
 */
const usePayments = ({ quote, canUseOwnMoney }: { quote: string; canUseOwnMoney: boolean }) => {
  const st = useStr();
  const num = useNum();
  const isSignedIn = useIsLogin();
  const { bonuses = [], ...bonusQuery } = useBonusesFor(
    'future_grid',
    usePageActive() && isSignedIn && quote === INVEST_COIN,
  );
  const [selectedBonusId, selectBonus] = useChoice<string | undefined>('bonus', undefined);
  const payments = [
    ...(canUseOwnMoney ? [{ title: st('ready_own_money'), bonus: undefined }] : []),
    ...bonuses.map((bonus) => ({
      title: st('ready_bonus', { amount: num(bonus.bonus_amount, { precision: 2 }) }),
      bonus,
    })),
  ];
  const payment = payments.find(({ bonus }) => bonus?.bonus_id === selectedBonusId) ?? payments[0];
  return { payments, payment, selectBonus, bonusQuery };
};

/** Form to start a futures grid with the settings of another user's bot. */
export default function RankedFuturesForm(props: BotFormProps) {
  // The original bot comes in three parts: `seed` contains its settings, `copiedBot` its id and owner, and `rankedReturn` its
  // profit in the ranking from which the form was opened.
  const { symbol, seed, params } = props;
  const { copiedBot, rankedReturn } = params.botParams ?? {};
  const st = useStr();
  const isSignedIn = useIsLogin();
  const [copiedSettings] = useState(() => draftOf(props));
  const { tab, range = emptyRange, gridType, leverage, takeProfit, stopLoss, isMoving } = copiedSettings;
  const [slippage, setSlippage] = useChoice('slippage', copiedSettings.slippage ?? '');
  // Parameters of a range that follows the price, if the original has one. They aren't copied, but recommended by the server.
  const {
    data: moving,
    isError: isMovingUnknown,
    refetch: refetchMoving,
  } = useFutureGridMoveIndicatorInfo(
    { base: symbol.base, quote: symbol.quote, leverage, trend: trendOf(tab) },
    isSignedIn && isMoving,
  );
  // "ratio_rank" only copies the settings. For other types, the owner of the original bot can get a share of the profit.
  const copyType = seed?.copyType ?? 'ratio_rank';
  const { payments, payment, selectBonus, bonusQuery } = usePayments({
    quote: symbol.quote,
    // Copies that share their profit have another form for that.
    canUseOwnMoney: !isCopyType(copyType),
  });
  const startWith = useStartWithBonus();
  if (!copiedBot) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
  // Without the user's own money, a bonus is required.
  if (!payment)
    return symbol.quote === INVEST_COIN ? (
      <MissingBonusNotice {...bonusQuery} />
    ) : (
      <EmptyComponent text={st('bonus_grid_other_pair')} style={{ paddingTop: 96 }} />
    );
  const { bonus } = payment;
  // Undefined for categories that this version of the app doesn't support.
  const category = seed?.order.exchangeGridV4FuturesOrder?.cate_type;
  const cateType = Object.values(CateType).find((type) => type === category);
  const start = withStartReport(props, 'futures_grid');
  return (
    <PresetGridForm
      {...props}
      start={bonus ? startWith(bonus, start) : start}
      payment={bonus ? { by: 'bonus', amount: bonus.bonus_amount, bonusId: bonus.bonus_id } : { by: 'user' }}
      shape={{ tab, range, gridType, leverage }}
      settings={{ takeProfit, stopLoss, slippage, cateType, moving: isMoving ? moving : undefined }}
      isWaiting={isMoving && !moving}
      copied={{ copyType, copyFrom: copiedBot.id }}
      stopLossOpener={(amount) => ownSettingsOpener(copiedBot, { amount, copyType, opensStopLoss: true })}
      footer={(amount) => <LeaderSettings bot={copiedBot} {...{ amount, copyType }} startsAs="copy" />}
    >
      <StrategyInfoView bot={copiedBot} rankedReturn={rankedReturn} />
      {payments.length > 1 && (
        <SliderTopBar
          items={payments.map(({ title }) => ({ title }))}
          index={payments.indexOf(payment)}
          onSelected={(index) => selectBonus(payments[index]?.bonus?.bonus_id)}
        />
      )}
      {isMoving && !moving && isMovingUnknown && (
        <MissingDataNotice text={st('futures_grid_moving_unknown')} onRetry={() => void refetchMoving()} />
      )}
      <GridSlippageRow {...{ symbol, slippage }} trend={trendOf(tab)} onChange={setSlippage} />
    </PresetGridForm>
  );
}
