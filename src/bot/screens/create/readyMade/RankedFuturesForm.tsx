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
 * Form to start a futures grid with the settings of another user's bot. The new grid can be paid with the user's own money, or with
 * a bonus: money that the exchange gives for one grid.
 */
export default function RankedFuturesForm(props: BotFormProps) {
  const { symbol, seed, params } = props;
  const st = useStr();
  const num = useNum();
  const isSignedIn = useIsLogin();
  const [draft] = useState(() => draftOf(props));
  const { tab, range = emptyRange, gridType, leverage, takeProfit, stopLoss, isMoving } = draft;
  const [slippage, setSlippage] = useChoice('slippage', draft.slippage ?? '');
  // Parameters of a range that follows the price, if the original has one. They aren't copied, but recommended by the server.
  const {
    data: moving,
    isError: isMovingUnknown,
    refetch: refetchMoving,
  } = useFutureGridMoveIndicatorInfo(
    { base: symbol.base, quote: symbol.quote, leverage, trend: trendOf(tab) },
    isSignedIn && isMoving,
  );
  const startWith = useStartWithBonus();
  const { bonuses = [], ...bonusQuery } = useBonusesFor(
    'future_grid',
    usePageActive() && isSignedIn && symbol.quote === INVEST_COIN,
  );
  // "ratio_rank" only copies the settings. For other types, the owner of the original bot can get a share of the profit.
  const copyType = seed?.copyType ?? 'ratio_rank';
  const sharesProfit = isCopyType(copyType);
  // What the user can pay with: a bonus, or `undefined` for their own money. Copies that share their profit have another form for
  // that, so this one only offers bonuses.
  const payments = sharesProfit ? bonuses : [undefined, ...bonuses];
  const [selectedBonusId, setSelectedBonusId] = useChoice<string | undefined>('bonus', undefined);
  /** The selected payment. By default the first one. */
  const bonus = bonuses.find(({ bonus_id }) => bonus_id === selectedBonusId) ?? payments[0];
  // `copiedBot` describes the original bot as it was published, with its id and owner. `seed` contains its settings, and
  // `rankedReturn` its profit in the ranking from which the form was opened.
  const { copiedBot, rankedReturn } = params.botParams ?? {};
  if (!copiedBot) return <EmptyComponent text={st('copy_unknown')} style={{ paddingTop: 96 }} />;
  if (sharesProfit && !bonus)
    return symbol.quote === INVEST_COIN ? (
      <MissingBonusNotice {...bonusQuery} />
    ) : (
      <EmptyComponent text={st('bonus_grid_other_pair')} style={{ paddingTop: 96 }} />
    );
  // Undefined for categories that this version of the app doesn't support.
  const category = seed?.order.exchangeGridV4FuturesOrder?.cate_type;
  const cateType = Object.values(CateType).find((type) => type === category);
  const start = withStartReport(props, 'futures_grid');
  return (
    <PresetGridForm
      {...props}
      start={bonus ? startWith(bonus, start) : start}
      invest={bonus?.bonus_amount}
      bonusId={bonus?.bonus_id}
      shape={{ tab, range, gridType, leverage }}
      settings={{ takeProfit, stopLoss, slippage, cateType, moving: isMoving ? moving : undefined }}
      isWaiting={isMoving && !moving}
      copied={{ copyType, copyFrom: copiedBot.id }}
      stopLossOpener={(amount) => ownSettingsOpener(copiedBot, { amount, copyType, opensStopLoss: true })}
      footer={(amount) => <LeaderSettings bot={copiedBot} {...{ amount, copyType }} isCopying />}
    >
      <StrategyInfoView bot={copiedBot} rankedReturn={rankedReturn} />
      {payments.length > 1 && (
        <SliderTopBar
          items={payments.map((payment) => ({
            title: payment
              ? st('ready_bonus', { amount: num(payment.bonus_amount, { precision: 2 }) })
              : st('ready_own_money'),
          }))}
          index={payments.indexOf(bonus)}
          onSelected={(index) => setSelectedBonusId(payments[index]?.bonus_id)}
        />
      )}
      {isMoving && !moving && isMovingUnknown && (
        <MissingDataNotice text={st('futures_grid_moving_unknown')} onRetry={() => void refetchMoving()} />
      )}
      <GridSlippageRow {...{ symbol, slippage }} trend={trendOf(tab)} onChange={setSlippage} />
    </PresetGridForm>
  );
}
