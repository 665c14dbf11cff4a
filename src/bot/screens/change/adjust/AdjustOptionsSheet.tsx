import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { adjustGrid, useAdjustParamsCheckInfo } from '@/bot/change/adjust/adjustFuturesGrid';
import { recordInvestmentChange } from '@/bot/change/adjust/changedInvestments';
import { adjustWarningText } from '@/bot/change/adjust/lossWarning';
import { type AdjustOption, paramsOfOption, type Range } from '@/bot/change/adjust/rangeOptions';
import { botLockKey } from '@/bot/change/changeBot';
import { liqBeforeStopLoss } from '@/bot/change/liqBeforeStopLoss';
import { checkInfoReasonWhenAdjusting } from '@/bot/change/reasons';
import type { FuturesGridFormProps } from '@/bot/screens/change/futuresGridSheet';
import { confirmLateStopLoss } from '@/bot/screens/change/position/confirmLateStopLoss';
import { Notes } from '@/bot/screens/components/Notes';
import type { TypedRange } from '@/bot/screens/components/RangeFields';
import { rangeText } from '@/bot/screens/components/rangeText';
import { TradedPrices } from '@/bot/screens/components/TradedPrices';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { Options } from '@/component/choice/Options';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { coinName } from '@/market/pair/coinName';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { adviceTitle, meaningOfOption, titleOfOption } from './optionTexts';

interface Props extends Omit<FuturesGridFormProps, 'symbol'> {
  /** The new range as entered, in displayed prices. `row` is the number of price levels. */
  typed: TypedRange;
  /** The same range in prices of the traded pair: coin-margined pairs are traded at 1 ÷ the displayed price. */
  range: Range;
  /** Ways to apply the range, such as reinvesting the profit or adding money. */
  options: readonly AdjustOption[];
  onBack: () => void;
}

/**
 * Last step of changing the price range of a running futures grid, a bot that buys and sells at fixed price levels. Its profit or
 * loss so far can become part of the investment, and the new range can need more funds. The user selects one of the options, and
 * sees its effects.
 */
export const AdjustOptionsSheet = ({
  order,
  grid,
  displayedPair,
  typed,
  range,
  options,
  onBack,
  onDone,
}: Props) => {
  const st = useStr();
  const num = useNum();
  const isBusy = useBusy(botLockKey(order));
  const [selectedType, setSelectedType] = useState(
    () => (options.find(({ errorMsg }) => errorMsg === undefined) ?? options[0])?.actionType,
  );
  const option = options.find(({ actionType }) => actionType === selectedType);
  // Undefined if the option isn't available: there is no preview then, and the button is disabled.
  const params = option && !option.errorMsg ? paramsOfOption(option, range) : undefined;
  const preview = useAdjustParamsCheckInfo(order, params);
  const { info, isLoading } = preview;
  const liquidation = useLiquidationRows({
    grid,
    displayedPair,
    ...preview,
    titleAfter: st('running_adjust_liquidation'),
  });
  const coin = order.quote;
  const precision = getFuturesCoinPrecision(coin);
  const moneyFormat = { precision, coin: coinName(coin) };
  const addedInvestment = new SafeDecimal(option?.investment ?? 0).plus(option?.extraMargin ?? 0);
  const meaning = option && meaningOfOption(option, grid.quote_investment, coin, num);
  const lossWarning = adjustWarningText(grid, info, useLatestPrice(order), num);
  const adjust = async () => {
    if (!params) return;
    const outcome = await adjustGrid(order, params, reportOutcome($st('trade_changed_success')), {
      askLiquidation: confirmLateStopLoss,
    });
    if (!mayHaveSucceeded(outcome)) return;
    const investmentAfter = info?.quote_investment_after;
    // Adds a notice to the bot's card. Numbers are compared, as the response has more digits than the grid's record.
    if (outcome.status === 'accepted' && investmentAfter && Number(investmentAfter) !== grid.quote_investment)
      recordInvestmentChange(order.id);
    onDone();
  };
  return (
    <SheetFrame
      title={adviceTitle(options)}
      onBack={onBack}
      actions={[
        {
          text: st('running_adjust_confirm_button'),
          onPress: () => void adjust(),
          loading: isBusy,
          disabled: !info?.check_result,
        },
      ]}
    >
      <VerticalStack>
        {options.length > 1 ? (
          <Options
            options={options.map((adjustOption) => ({
              key: adjustOption.actionType,
              title: titleOfOption(adjustOption, coin, num),
              text: meaningOfOption(adjustOption, grid.quote_investment, coin, num),
              problem: adjustOption.errorMsg,
            }))}
            chosen={selectedType}
            onChoose={setSelectedType}
          />
        ) : (
          <Notes
            notes={[
              meaning !== undefined && { text: meaning },
              option?.errorMsg !== undefined && { text: option.errorMsg, isWarning: true },
            ]}
          />
        )}
        <ParamsList
          data={[
            { title: st('running_range_new'), value: rangeText(num, displayedPair, typed.bottom, typed.top) },
            { title: st('running_range_row'), value: num(typed.row) },
            ...(addedInvestment.greaterThan(0)
              ? [
                  {
                    title: st('running_adjust_added'),
                    value: num(addedInvestment, { ...moneyFormat, rounding: 'up' }),
                  },
                ]
              : []),
            {
              title: st('running_adjust_investment'),
              value: info?.quote_investment_after && num(info.quote_investment_after, moneyFormat),
              isLoading,
            },
            ...liquidation,
          ]}
        />
        <TradedPrices mode={grid.mode} prices={[range.top, range.bottom]} displayedPair={displayedPair} />
        <Notes
          notes={[
            info?.check_result === false && {
              text: checkInfoReasonWhenAdjusting({ reason: info.reason }),
              isWarning: true,
            },
            preview.error !== undefined && { text: st('running_check_failed'), isWarning: true },
            lossWarning !== undefined && { text: lossWarning, isWarning: true },
            liqBeforeStopLoss(grid, info) && {
              text: st('running_liquidation_before_stop'),
              isWarning: true,
            },
            grid.invest_in_triggers.length > 0 && { text: st('running_cancels_addition') },
          ]}
        />
      </VerticalStack>
    </SheetFrame>
  );
};
