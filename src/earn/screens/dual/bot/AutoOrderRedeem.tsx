import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { OutdatedError } from '@/change/checks';
import { FormError } from '@/component/form/FormError';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { VolatileText } from '@/component/text/VolatileText';
import { hasNextRound } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { blockReasonOf, blockReasons } from '@/earn/dual/bot/botActions';
import { closeDualBot } from '@/earn/dual/bot/endDualBot';
import type { DualOrderRecord } from '@/earn/dual/orders/orderTerms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { BotForm } from './BotForm';
import { REDEEMDCLOSETYPE, RedeemCloseCheckBox } from './RedeemCloseCheckBox';
import { useRoundRedemption } from './useRoundRedemption';

// A bot makes one dual investment after another. Each is called a round. The user can end the bot now, which redeems the current round
// early, or when this round ends.

interface Props {
  bot: DualAutoBotOrder;
  onDone: () => void;
}

/** Title and text that explain why the current round can't be redeemed now. */
const unavailableTextsOf = (bot: DualAutoBotOrder, round: DualOrderRecord) => {
  // Another device can have redeemed it.
  if (round.redeem_state) return ['dual_leave', 'dual_why_left'] as const;
  if (blockReasonOf(bot, 'redeem') === 'lastHour') return blockReasons.lastHour;
  // The previous round has ended. `round` is the next one, which can be redeemed as soon as its investment is placed.
  return ['dual_leave', 'change_outdated'] as const;
};

const Redeem = ({ bot, round, onDone }: Props & { round: DualOrderRecord }) => {
  const { st, num, date, nameOf, amountText } = useDualTexts();
  const style = useStyle(styles);
  const [closeType, setCloseType] = useState<REDEEMDCLOSETYPE>(REDEEMDCLOSETYPE.redeem);
  const { figures, isLoading, error, refetch, isBusy, isUnavailable, redeem } = useRoundRedemption(
    bot,
    round,
  );
  if (isUnavailable) {
    const [title, text] = unavailableTextsOf(bot, round);
    return (
      <SheetFrame title={st(title)} onClose={onDone}>
        {st(text)}
      </SheetFrame>
    );
  }
  if (!figures)
    return (
      <SheetFrame title={st('dual_leave')} onClose={onDone}>
        <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />
      </SheetFrame>
    );

  const { coin, decimals, payout, leaderShare, isShareUnknown, profit, totalProfit } = figures;
  const endsNow = closeType === REDEEMDCLOSETYPE.redeem;
  const isPayoutUnknown = endsNow && payout.isNaN();
  const endNow = async () => {
    const outcome = await redeem();
    if (!outcome) return;
    // If the bot has changed meanwhile, the sheet closes, as there may be nothing left to redeem.
    if (outcome.status !== 'rejected' || outcome.error instanceof OutdatedError) onDone();
  };
  const endAfterRound = () => {
    onDone();
    // Asks for confirmation itself.
    void closeDualBot(bot);
  };
  return (
    <SheetFrame
      title={st('dual_leave')}
      onClose={onDone}
      actions={[
        {
          text: endsNow
            ? st('dual_leave_amount', { amount: amountText(payout, coin, decimals) })
            : st('dual_next'),
          disabled: isPayoutUnknown,
          loading: isBusy,
          onPress: () => (endsNow ? void endNow() : endAfterRound()),
        },
      ]}
    >
      <View style={style.matter}>
        <View>
          <Text style={style.caption}>{st('dual_leave_now')}</Text>
          <Text style={style.payout}>
            {num(payout, { precision: decimals, of: nameOf(coin) })}
            <Text style={style.coin}> {nameOf(coin)}</Text>
          </Text>
          <VolatileText value={profit.toNumber()} style={style.gain}>
            {num(profit, { precision: decimals, sign: 'always', coin: nameOf(coin) })}
          </VolatileText>
          {isShareUnknown && <Text style={style.caption}>{st('dual_bot_leave_share_unknown')}</Text>}
        </View>
        <ParamsList
          omitEmpty
          data={[
            { title: st('bot_card_total'), value: `${totalProfit.value} ${totalProfit.unit ?? ''}` },
            {
              title: st('copy_leaders_share'),
              value: leaderShare === 0 ? undefined : amountText(leaderShare, coin, decimals),
            },
          ]}
        />
        {hasNextRound(bot) && (
          <RedeemCloseCheckBox
            chosen={closeType}
            onChoose={setCloseType}
            descriptions={{
              redeem: amountText(payout, coin, decimals),
              close: st('dual_ends_about', { date: date(round.expire_time) }),
            }}
          />
        )}
        {isPayoutUnknown && <FormError text={st('error_code_FIGURE_UNKNOWN')} />}
      </View>
    </SheetFrame>
  );
};

/** Ends a bot: shows what that pays now, and the choice to wait until the current round ends. */
export default function AutoOrderRedeem({ bot: { hm_order_id }, onDone }: Props) {
  const { st } = useDualTexts();
  return (
    <BotForm id={hm_order_id} action="redeem" title={st('dual_leave')} onDone={onDone}>
      {(bot) => bot.current_invest && <Redeem bot={bot} round={bot.current_invest} onDone={onDone} />}
    </BotForm>
  );
}

const styles = createStyles((t) => ({
  matter: { gap: 24 },
  caption: { ...font.body, color: t.secondary },
  payout: {
    ...font.figure,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  coin: { fontSize: 16, fontWeight: '400', color: t.secondary },
  gain: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
}));
