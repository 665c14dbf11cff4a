import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getCreateOrderRequest, verifyOrder } from '@/bot/arbitrage/request';
import type { BotFormProps } from '@/bot/create/BotKind';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn } from '@/bot/futuresGrid/liquidationText';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { BotUnAvailablePage } from '@/bot/screens/create/components/BotUnAvailablePage';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { checkInvest } from '@/bot/screens/create/components/investProblem';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { useAvailableLeverage } from '@/bot/screens/create/components/useAvailableLeverage';
import { useGridLeverageSheetRef as useLeverageSheet } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import { useFormDraft } from '@/component/form/FormScope';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useIsMarketLoaded, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { pairText } from '@/market/pair/coinName';
import { latestPrice } from '@/market/ticker/latestPrice';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type ArbitrageDraft, choices, draftOf } from './arbitrageDraft';
import { arbitrageSummary } from './arbitrageSummary';
import { variantOf } from './arbitrageVariants';
import { FundingAverages } from './FundingAverages';
import { liquidationOf } from './liquidation';
import { MarketsNow } from './MarketsNow';
import { useArbitrageLimits } from './useArbitrageLimits';

/**
 * An arbitrage bot buys a coin (`symbol`) and shorts its perpetual, to earn the funding fees. `perpetual` is the record of the
 * perpetual, `swap` the names of its coins in requests.
 */
const ArbitrageFields = (
  props: BotFormProps & { perpetual: ExchangeSymbol; swap: { base: string; quote: string } },
) => {
  const { kind, symbol, funds, start, perpetual, swap } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `earnsCoin`: the perpetual is coin-margined, so its funding fees are paid in the coin.
  const variant = variantOf(kind);
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(props));
  const updateDraft = (changes: Partial<ArbitrageDraft>) => setDraft((last) => ({ ...last, ...changes }));
  // `loss`: accepted loss in percent if the prices of the two markets differ at the start.
  const { invest, loss } = draft;
  const fittingLeverage = useAvailableLeverage(draft.leverage, perpetual.symbol);
  const leverage = variant.hasLeverage ? fittingLeverage : 1;
  const chooseLeverage = useLeverageSheet({
    leverage,
    symbol: perpetual.symbol,
    onChange: (selection) => updateDraft({ leverage: selection }),
  });

  const precision = moneyDecimals(symbol);
  const { initialPrices, minInvestAt, minInvestment, maxInvestment } = useArbitrageLimits({
    variant,
    spot: symbol,
    perpetual,
    leverage,
    precision,
  });
  const { data: tiers } = useLeverageTiers(perpetual.symbol, variant.hasLeverage);
  const liquidationText = (startValues: Parameters<typeof liquidationOf>[0]) =>
    variant.hasLeverage
      ? liquidationIn(perpetual, toLiquidationPrice(tiers && liquidationOf(startValues, tiers.rows)), num)
      : undefined;
  const [isSubmitted, setSubmitted] = useState(false);
  const investmentLimits = {
    min: minInvestment,
    max: maxInvestment,
    coin: symbol.quoteDisplay,
    precision,
  };

  const create = () => {
    setSubmitted(true);
    // Checks, confirms and creates the bot.
    return start({
      // The form at the tap.
      typed: { ...draft, leverage },
      // Values that change with the market. Called before each check.
      now: () => {
        const prices = {
          spotPrice: latestPrice(symbol) ?? '',
          perpetualPrice: latestPrice(perpetual) ?? '',
        };
        return { ...prices, balance: funds?.quote ?? Number.NaN, minInvest: minInvestAt(prices) };
      },
      // `selection` contains the values of both `typed` and `now`.
      build: (selection) => {
        const { minInvest } = selection;
        // The minimum investment is unknown without the prices.
        if (!minInvest) throw invalidFormError(st('grid_error_no_price'));
        checkInvest(selection.invest, {
          ...investmentLimits,
          min: minInvest,
          available: selection.balance,
        });
        const request = getCreateOrderRequest({
          orderType: kind.type,
          spotSymbol: symbol,
          swapSymbol: swap,
          // Its perpetual can have been delisted while the form was open.
          isValidSymbol: SymbolDataProvider.getSymbol(perpetual.symbol) !== undefined,
          invest: selection.invest,
          minInvest,
          balance: selection.balance,
          leverage: selection.leverage,
          // A loss of 1% is sent as "-0.01".
          priceDiffLimit: selection.loss && new SafeDecimal(selection.loss).div(-100).toFixed(),
        });
        return {
          fsaParams: { ...request, ...(variant.earnsCoin && { auto_settlement: selection.isSelling }) },
        };
      },
      checks: [() => verifyOrder({ spotSymbol: symbol, perpetual })],
      summary: (request, selection) =>
        arbitrageSummary(request, {
          liquidation: liquidationText(selection),
          price: selection.perpetualPrice,
        }),
    });
  };
  return (
    <FormFrame
      button={
        isPositive(invest)
          ? st('arbitrage_button', { amount: num(invest, { precision, coin: symbol.quoteDisplay }) })
          : undefined
      }
      onPress={create}
      isWaiting={!funds}
    >
      <View>
        <MarketsNow spot={symbol} perpetual={perpetual} />
        <FundingAverages swap={swap} isCoinMargined={variant.earnsCoin} />
      </View>
      <LinkRow
        text={st('arbitrage_other_pairs')}
        onPress={() => navigate(variant.earnsCoin ? 'CMFeeRatePage' : 'MarketFutureSpotPage')}
      />
      {variant.hasLeverage && (
        <View>
          <ChoiceRow title={st('bot_leverage_title')} value={`${leverage}x`} onPress={chooseLeverage} />
          <ReplacedChoice chosen={`${draft.leverage}x`} applied={`${leverage}x`} />
          <ParamsList
            data={[
              {
                title: st('futures_grid_liquidation'),
                value: liquidationText({
                  invest: isPositive(invest) ? invest : minInvestment,
                  leverage,
                  ...initialPrices,
                }),
              },
            ]}
          />
        </View>
      )}
      {variant.earnsCoin && (
        <SwitchRow
          title={st('arbitrage_sell_daily', { coin: symbol.quoteDisplay })}
          value={draft.isSelling}
          onChange={(isSelling) => updateDraft({ isSelling })}
        />
      )}
      <CheckedInvestField
        value={invest}
        onChange={(text) => updateDraft({ invest: text })}
        {...investmentLimits}
        available={funds?.quote}
        isSubmitted={isSubmitted}
      />
      <AdvancedSettings isSet={loss !== ''}>
        <PercentField
          label={st('arbitrage_loss')}
          value={loss}
          onTextChanged={(text) => updateDraft({ loss: text })}
          maxValue={50}
        />
        <Text style={style.text}>{st('arbitrage_loss_text')}</Text>
      </AdvancedSettings>
    </FormFrame>
  );
};

/** Form for arbitrage bots, or a notice if the coin has no perpetual that they can short. */
export default function ArbitrageForm(props: BotFormProps) {
  const { kind, symbol, onPick } = props;
  const st = useStr();
  const variant = variantOf(kind);
  const perpetualKey = variant.perpetualOf(symbol);
  const perpetual = useSymbolInfo(perpetualKey);
  const isMarketLoaded = useIsMarketLoaded(perpetualKey);
  const swap = variant.swapOf(symbol);
  if (perpetual && swap) return <ArbitrageFields {...props} {...{ perpetual, swap }} />;
  // The spot market can load first.
  if (swap && !isMarketLoaded) return <MarketsPlaceholder />;
  return (
    <BotUnAvailablePage
      desc={st('arbitrage_unavailable', { pair: pairText(symbol) })}
      enterText={onPick && st('drawer_leverage_select_symbol')}
      onEnterPress={onPick}
    />
  );
}

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
