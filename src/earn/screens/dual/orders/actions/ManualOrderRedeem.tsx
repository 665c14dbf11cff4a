/*
 * Shows what leaving now would pay, next to the invested amount and the two payouts at the regular
 * end, and redeems on confirmation. The hook supplies the current offer, the remaining time and
 * the request, while the order itself supplies the figures for comparison. Until an offer has
 * arrived, the sheet shows placeholders and the confirming button stays disabled.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SheetLoadError } from '@/component/sheet/SheetLoadError';
import { VolatileText } from '@/component/text/VolatileText';
import { getDualOrderInvestInfo } from '@/earn/dual/orders/orderInfo';
import type { DualOrder } from '@/earn/dual/orders/orderTerms';
import { calculateDCFMReturnForOrder } from '@/earn/dual/orders/payouts';
import { useDCManualRedeemProcessor } from '@/earn/dual/orders/useRedemption';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Redeems an investment early. Compares the payout with the two that are possible at the regular end. */
export default function ManualOrderRedeem({ order, onDone }: { order: DualOrder; onDone: () => void }) {
  const { st, num, amountText, nameOf } = useDualTexts();
  const style = useStyle(styles);
  // `info` is the current offer and can be missing, so whatever derives from it below can be
  // undefined too.
  const { info, error, refetch, timeLeft, isBusy, isUnavailable, redeem } = useDCManualRedeemProcessor(order);
  const invested = getDualOrderInvestInfo(order);
  // Payouts if the price ends below or above the strike price.
  const { below, above } = calculateDCFMReturnForOrder(order);
  // The sheet closes only if the redemption may have gone through. Without an outcome, or after a
  // definite failure, it stays open so that the user can decide again.
  const confirm = async () => {
    const outcome = await redeem();
    if (outcome && mayHaveSucceeded(outcome)) onDone();
  };
  // A failed refresh doesn't hide an offer that is already there. If redemption is unavailable,
  // the sheet itself explains that, and a retry isn't offered. This return has to stay below the
  // hooks, because React needs the same hooks in each render.
  if (error && !info && !isUnavailable) return <SheetLoadError onRetry={() => void refetch()} />;
  // Undefined without an offer, which also disables the button: nobody can confirm an amount that
  // they haven't seen.
  const payoutText = info && amountText(info.finalSettlement, info.coin, info.decimals);
  // An early redemption always pays out the invested coin.
  const change = info && new SafeDecimal(info.finalSettlement).minus(invested.value);
  return (
    <SheetFrame
      title={st('dual_leave')}
      onClose={onDone}
      actions={[
        { text: st('dual_stay'), disabled: isBusy, onPress: onDone },
        {
          text: payoutText ? st('dual_leave_amount', { amount: payoutText }) : st('dual_leave'),
          disabled: !payoutText || isUnavailable,
          loading: isBusy,
          onPress: () => void confirm(),
        },
      ]}
    >
      <View style={style.matter}>
        <View>
          <Text style={style.text}>{st('dual_leave_now')}</Text>
          <Text style={style.figure}>{payoutText ?? '--'}</Text>
          {change ? (
            <VolatileText value={change.toNumber()} style={style.change}>
              {num(change, { precision: 8, sign: 'always', coin: nameOf(invested.coin) })}
            </VolatileText>
          ) : (
            <Text style={style.change}> </Text>
          )}
        </View>
        <ParamsList
          omitEmpty
          data={[
            { title: st('dual_order_invested'), value: amountText(invested.value, invested.coin) },
            {
              title: st('dual_leave_stay'),
              value: st('dual_leave_stay_text', {
                amount: amountText(below.amount, below.coin),
                other: amountText(above.amount, above.coin),
              }),
            },
            { title: st('dual_leave_left'), value: timeLeft },
          ]}
        />
        <Text style={style.text}>
          {st(isUnavailable ? 'dual_v2_forbid_redeem_content' : 'dual_leave_text')}
        </Text>
      </View>
    </SheetFrame>
  );
}

/**
 * Tabular digits are equally wide, so the figures don't shift sideways when the offer changes.
 */
const styles = createStyles((t) => ({
  matter: { gap: 16 },
  text: { ...font.body, color: t.secondary },
  figure: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  change: { ...font.body, fontWeight: '600', fontVariant: ['tabular-nums'] },
}));
