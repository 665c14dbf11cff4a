/*
 * Lets the user add margin to a futures grid or take it out, and shows how the liquidation price
 * would change. The direction and the chosen coin determine the coin that is transferred, and from
 * it follow the decimals, the limits and the texts. One transfer object is used for the preview,
 * the duplicate check and the request, so what the user sees is what gets sent. Where dollars can
 * pay for coin margin, the sheet also offers a choice of coin and shows the margin that the
 * dollars would give.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import {
  marginForDollars,
  marginRequestOf,
  transferMargin,
  useGFDWMarginCheckInfo as useMarginPreview,
} from '@/bot/change/money/margin';
import { checkMarginAmount, stopLossRow } from '@/bot/change/money/marginForm';
import { isCoveredByCoins, isPureCMModeByOrder } from '@/bot/futuresGrid/orderMode';
import { AmountSheet } from '@/bot/screens/change/AmountSheet';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { useStopTexts } from '@/bot/screens/change/stops/useStopTexts';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { FuturesFunds } from '@/bot/screens/components/FuturesFunds';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { useChoice } from '@/component/form/FormScope';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { coinName } from '@/market/pair/coinName';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { marginFormat } from '@/market/pair/marginFormat';
import { report } from '@/network/report/analytics';
import { trackTransfer } from './trackTransfer';
import { transferHistoryLink } from './transferHistoryLink';
import { useTransferForm } from './useTransferForm';

const dollar = 'USDT';
/** The pills have their own margins. */
const pillsStyle = { marginHorizontal: -16, marginTop: -12 };

/**
 * Both directions need the same keys, as the sheet looks the texts up by direction. Unlike the
 * others, `liquidation` is a row title, for the price after the transfer.
 */
const textsByDirection = {
  in: {
    max: 'trade_available_margin',
    liquidation: 'grid_futures_deposited_es_liqui_price',
    note: 'margin_setting_add_note',
    done: 'margin_setting_additional_success',
    failed: 'margin_setting_additional_failed',
  },
  out: {
    max: 'margin_setting_reduced_margin_available',
    liquidation: 'grid_futures_withdrawed_es_liqui_price',
    note: 'margin_setting_reduce_note',
    done: 'margin_setting_reduced_success',
    failed: 'bot.margin.withdraw.error.desc',
  },
} as const;

/** Adds or removes margin of a futures grid, which moves its liquidation price. */
const MarginSettingSheet = ({ order, grid, symbol, displayedPair, onDone }: FuturesGridFormProps) => {
  const st = useStr();
  const num = useNum();
  const { base, quote } = order;
  // The margin is in the quote coin. To add margin to a coin-margined grid, the user can also pay in dollars.
  const [payCoin, setPayCoin] = useChoice('coin', quote);
  // Needs the chosen coin, so the choice has to be made above. `available` is then an amount of
  // that coin, which can be compared with the typed one.
  const { direction, isAdding, amount, setAmount, actionWith, available, tabs } = useTransferForm(order, {
    coin: payCoin,
  });
  const texts = textsByDirection[direction];
  // Withdrawals are always in the quote coin, even if the user has selected dollars for an addition before.
  const transferredCoin = isAdding ? payCoin : quote;
  // With the quote BTC and USDT chosen, this is true for an addition. After a switch to the
  // withdrawal tab the transferred coin is BTC again, so this is false although the choice is
  // kept.
  const paysInDollars = transferredCoin !== quote;
  // Decides whether the pills appear. In other cases the user isn't offered a second coin.
  const canPayInDollars = isAdding && isPureCMModeByOrder(order);
  // The pair on which the dollars would be exchanged for the margin coin. It is only used for the
  // smallest order value, and while it is missing no minimum is checked.
  const spotPair = useSymbol(quote, dollar, canPayInDollars);
  // Follows the transferred coin, so the precision of the input can change along with the pills or
  // the tab.
  const decimals = getFuturesCoinPrecision(transferredCoin);
  // For amounts that are margin of the grid, even while the user types dollars.
  const inQuote = { ...marginFormat(quote), coin: symbol.quoteDisplay };
  // Only for the maximum withdrawal, which doesn't depend on the amount.
  const withdrawalPreview = useMarginPreview(order, { direction: 'out', amount: '0' });
  // Shared by the preview, `dedupeKey` and the request. If one of them were built separately, a
  // preview could be accepted for a different transfer than the one sent.
  const transfer = { direction, amount, coin: transferredCoin };
  const preview = useMarginPreview(order, transfer);
  // Undefined while it loads. The amount isn't checked until then, as there is no limit to compare
  // it with.
  const maxAmount = isAdding ? available : withdrawalPreview.info?.max_amount;
  // The typed amount's preview is spread into the options, so the rows follow its state. The title
  // differs by direction, as the price is that after a deposit or after a withdrawal.
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    titleAfter: st(texts.liquidation),
  });
  const stops = useStopTexts(order);
  const displayedCoin = coinName(transferredCoin);
  // Names the coin that the user pays or receives, which for an addition in dollars isn't the coin
  // of the margin.
  const amountText = num(amount, { coin: displayedCoin });
  return (
    <AmountSheet
      id={order.id}
      title={st('margin_setting_title')}
      onClose={onDone}
      tabs={tabs}
      amount={{
        label: st('margin_setting_amount'),
        value: amount,
        onChange: setAmount,
        coin: displayedCoin,
        decimals,
        max: maxAmount,
        problem:
          maxAmount === undefined
            ? undefined
            : checkMarginAmount({
                isDeposit: isAdding,
                amount,
                avail: maxAmount,
                unit: displayedCoin,
                precision: decimals,
                // The dollars buy the margin coin at the market: `spending` is the value of such an order.
                minAmount: paysInDollars ? spotPair?.limit?.spending?.min : undefined,
              }).errorMessage,
      }}
      dedupeKey={marginRequestOf(order, transfer)}
      preview={preview}
      rows={[
        {
          title: st('grid_futures_dynamic_margin'),
          value: num(grid.extra_margin, inQuote),
        },
        {
          title: st(texts.max),
          value: maxAmount && num(maxAmount, { precision: decimals, coin: displayedCoin }),
          isLoading: isAdding ? available === undefined : withdrawalPreview.isLoading,
        },
        paysInDollars && {
          title: st('margin_setting_changed'),
          explanation: st('margin_setting_changed_text', { coin: symbol.quoteDisplay }),
          value: num(marginForDollars(order, amount), inQuote),
        },
        currentPriceRow({ base, quote }, displayedPair, grid.mode),
        // Only for withdrawals, which move the liquidation price closer to the stop-loss.
        stopLossRow(grid, isAdding).showStopLoss && { title: st('sl_price'), value: stops.sl },
        ...liquidation,
      ]}
      // The note is about the liquidation price. Grids that only sell short coins that they hold can't be liquidated.
      notes={[!isCoveredByCoins(grid) && { text: st(texts.note) }]}
      link={transferHistoryLink(order, 'margin', onDone)}
      action={actionWith(amountText)}
      onSend={() => {
        // Only reported where the user had a choice of coin, as `extramargin_usdt_confirm` or
        // `extramargin_quote_confirm`. It is sent before the request, so it counts confirmations
        // and not successful transfers.
        if (canPayInDollars)
          report(`extramargin_${paysInDollars ? 'usdt' : 'quote'}_confirm`, { source: 'app' });
        const { onAccepted, onOutcome } = trackTransfer(
          {
            type: 'margin',
            direction,
            coin: displayedCoin,
            done: st(texts.done),
            failed: st(texts.failed),
          },
          onDone,
        );
        // Not awaited: the callbacks from `trackTransfer` receive the result.
        void transferMargin(order, transfer, onAccepted, onOutcome);
      }}
    >
      {isAdding && <FuturesFunds coin={transferredCoin} amount={amount} available={available} />}
      {canPayInDollars && (
        <ChoicePills
          choices={[quote, dollar].map((name) => ({
            key: name,
            title: st('margin_setting_pay', { coin: name }),
          }))}
          chosen={payCoin}
          onChoose={(name) => {
            setPayCoin(name);
            // The typed number has no meaning in the other coin: 100 entered as dollars would
            // otherwise become 100 of the quote coin.
            setAmount('');
          }}
          style={pillsStyle}
        />
      )}
    </AmountSheet>
  );
};
export default MarginSettingSheet;
