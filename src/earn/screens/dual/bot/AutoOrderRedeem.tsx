import { useState } from 'react';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { OutdatedError } from '@/change/checks';
import { useSettledValue } from '@/change/useSettledValue';
import { FormError } from '@/component/form/FormError';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { VolatileText } from '@/component/text/VolatileText';
import { botLockKey, hasNextRound } from '@/earn/dual/bot/autoState';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { blockReasonOf, blockReasons } from '@/earn/dual/bot/botActions';
import { redeemDualBot } from '@/earn/dual/bot/changeDualBot';
import { closeDualBot } from '@/earn/dual/bot/endDualBot';
import {
  isLeaderShareUnknown,
  leaderShareAfterRedemption,
  totalProfitAfterRedemption,
} from '@/earn/dual/bot/userPayout';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import { getRedeemInfo } from '@/earn/dual/orders/redeemInfo';
import { useRedemption } from '@/earn/dual/orders/useRedemption';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import type { DualOrderRecord, DualRedemption } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { BotForm } from './BotForm';
import { REDEEMDCLOSETYPE, RedeemCloseCheckBox } from './RedeemCloseCheckBox';

// The bot makes one dual investment after another. Each is called a round. The user redeems the current one here, which ends the
// bot.

interface Props {
  bot: DualAutoBotOrder;
  onDone: () => void;
}

/** Title and text that explain why an investment can't be redeemed now. */
const blockTextsOf = (bot: DualAutoBotOrder, round: DualOrderRecord) => {
  // Another device can have redeemed the investment.
  if (round.redeem_state) return ['dual_leave', 'dual_why_left'] as const;
  if (blockReasonOf(bot, 'redeem') === 'lastHour') return blockReasons.lastHour;
  // The previous round has ended. `round` is the next one, which can be redeemed as soon as its investment is placed.
  return ['dual_leave', 'change_outdated'] as const;
};

const Redeem = ({ bot, round, onDone }: Props & { round: DualOrderRecord }) => {
  const { st, num, date, nameOf, amountText } = useDualTexts();
  const style = useStyle(styles);
  const [closeType, setCloseType] = useState<REDEEMDCLOSETYPE>(REDEEMDCLOSETYPE.redeem);
  const {
    redemption,
    info,
    isBusy,
    // Also true if the next investment isn't placed yet: see `blockTextsOf`.
    isTooLate: isBlocked,
    error,
    refetch,
  } = useRedemption(round, botLockKey(bot.hm_order_id));
  // `quote` is the currency of the index price, which can differ from the coin `currency`.
  const price = useDualIndexPrice(bot.base, bot.quote ?? bot.currency)?.index;
  // The server can omit the leader's share. The payout is then shown without deducting it, with a note.
  const isShareUnknown = isLeaderShareUnknown(bot);
  /** Splits the total payout between the leader of a copied bot and the user. */
  const splitPayout = (latest: DualRedemption) => {
    const { finalSettlement: total, coin } = getRedeemInfo(round, latest);
    const leaderShare = isShareUnknown ? 0 : leaderShareAfterRedemption(coin, bot, latest, price);
    return { leaderShare, userPayout: new SafeDecimal(total).minus(leaderShare).toFixed() };
  };
  const split = redemption && splitPayout(redemption);
  // The payout can change right before a tap. This returns the amounts that the user has read.
  const getConfirmedPayout = useSettledValue(split?.userPayout, {
    totalPayout: info?.finalSettlement,
    userPayout: split?.userPayout,
  });
  if (isBlocked) {
    const [title, text] = blockTextsOf(bot, round);
    return (
      <SheetFrame title={st(title)} onClose={onDone}>
        {st(text)}
      </SheetFrame>
    );
  }
  if (!info || !redemption || !split)
    return (
      <SheetFrame title={st('dual_leave')} onClose={onDone}>
        <PageLoadingOrError isLoading={!error && !redemption} error={error} onRetry={refetch} />
      </SheetFrame>
    );

  const { coin, decimals } = info;
  const { leaderShare } = split;
  const payout = new SafeDecimal(orNaN(split.userPayout));
  const profit = payout.minus(getDualOrderInvestInfo(round).value);
  const totalProfit = totalProfitAfterRedemption(bot, redemption, price);
  // Otherwise, the bot closes when its round ends.
  const closesNow = closeType === REDEEMDCLOSETYPE.redeem;
  // Without a price, the leader's share can't be calculated.
  const isPayoutUnknown = closesNow && payout.isNaN();
  const confirm = async () => {
    if (!closesNow) {
      // `closeDualBot` asks for confirmation itself.
      onDone();
      void closeDualBot(bot);
      return;
    }
    const { totalPayout, userPayout } = getConfirmedPayout();
    if (totalPayout === undefined || userPayout === undefined) return;
    // The user confirms again if their payout, recalculated from the latest total, has fallen meanwhile.
    const outcome = await redeemDualBot(bot, totalPayout, {
      confirmed: userPayout,
      calculate: (latest) => splitPayout(latest).userPayout,
    });
    // If the bot has changed meanwhile, the sheet closes, as there may be nothing left to redeem.
    if (outcome.status !== 'rejected' || outcome.error instanceof OutdatedError) onDone();
  };
  return (
    <SheetFrame
      title={st('dual_leave')}
      onClose={onDone}
      actions={[
        {
          text: closesNow
            ? st('dual_leave_amount', { amount: amountText(payout, coin, decimals) })
            : st('dual_next'),
          disabled: isPayoutUnknown,
          loading: isBusy,
          onPress: () => void confirm(),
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

/** Closes a bot early: shows what that pays now, and the choice to wait until the round ends. */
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
