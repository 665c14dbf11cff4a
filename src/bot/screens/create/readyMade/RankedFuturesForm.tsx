import { useState } from 'react';
import { useIsLogin } from '@/account/state/accountHooks';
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
import { INVEST_COIN } from '@/rewards/bonuses/bonuses';
import { MissingBonusNotice } from './MissingBonusNotice';
import { PresetGridForm } from './PresetGridForm';
import { StrategyInfoView } from './StrategyInfoView';
import { useGridPayments } from './useGridPayments';
import { useStartWithBonus } from './useStartWithBonus';
import { withStartReport } from './withStartReport';

/** Form to start a futures grid with the settings of another user's bot. */
export default function RankedFuturesForm(props: BotFormProps) {
  // The original bot comes in three parts: `seed` contains its settings, `rankedBot` its id and owner, and `rankedReturn` its
  // profit in the ranking from which the form was opened.
  const { symbol, seed, params } = props;
  const { rankedBot, rankedReturn } = params.botParams ?? {};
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
  // "ratio_rank" only copies the settings, and the user keeps the whole profit.
  const copyType = seed?.copyType ?? 'ratio_rank';
  const hasProfitShare = isCopyType(copyType);
  const { payments, payment, selectBonus, bonusQuery } = useGridPayments({
    quote: symbol.quote,
    // Copies that share their profit with the original bot's owner only use this form if a bonus pays for them. With their own money,
    // users start them on `CopyBotPage`.
    canUseOwnMoney: !hasProfitShare,
  });
  const startWith = useStartWithBonus();
  if (!rankedBot) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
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
      copied={{ copyType, copyFrom: rankedBot.id }}
      stopLossOpener={(amount) => ownSettingsOpener(rankedBot, { amount, copyType, opensStopLoss: true })}
      footer={(amount) => <LeaderSettings bot={rankedBot} {...{ amount, copyType }} startsAs="copy" />}
    >
      <StrategyInfoView bot={rankedBot} rankedReturn={rankedReturn} />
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
