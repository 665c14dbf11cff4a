/*
 * Lets the user set up an arbitrage bot and start it. The default export finds the perpetual that
 * belongs to the spot pair, and renders the fields only once both the perpetual and its request
 * names exist. The fields keep what was typed in a draft, and derive the applied leverage, the
 * limits and a liquidation estimate from it at each render. A press on the button passes the draft
 * to `arbitrageBot`, which takes new prices and a new minimum before it builds the request.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import { toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { liquidationIn } from '@/bot/futuresGrid/liquidationText';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { AdvancedSettings } from '@/bot/screens/create/components/AdvancedSettings';
import { BotUnAvailablePage } from '@/bot/screens/create/components/BotUnAvailablePage';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { CheckedInvestField } from '@/bot/screens/create/components/InvestField';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { ReplacedChoice } from '@/bot/screens/create/components/ReplacedChoice';
import { SwitchRow } from '@/bot/screens/create/components/SwitchRow';
import { useAvailableLeverage } from '@/bot/screens/create/components/useAvailableLeverage';
import { useGridLeverageSheetRef as useLeverageSheet } from '@/bot/screens/create/components/useGridLeverageSheetRef';
import { usePriceAtRender } from '@/bot/screens/create/components/usePriceAtRender';
import { useFormDraft } from '@/component/form/FormScope';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useIsMarketLoaded, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { pairText } from '@/market/pair/coinName';
import { MarketsPlaceholder } from '@/market/views/placeholders/MarketsPlaceholder';
import { arbitrageBot } from './arbitrageBot';
import { type ArbitrageDraft, choices, draftOf } from './arbitrageDraft';
import { variantOf } from './arbitrageVariants';
import { FundingAverages } from './FundingAverages';
import { liquidationOf, type StartValues } from './liquidation';
import { MarketsNow } from './MarketsNow';
import { useArbitrageLimits } from './useArbitrageLimits';

/** Returns a function that formats the liquidation price of the short. Its result is undefined without leverage. */
const useLiquidationText = (perpetual: ExchangeSymbol, hasLeverage: boolean) => {
  const num = useNum();
  // Called for both variants, because hooks can't be skipped; the flag goes in as an argument
  // instead.
  const { data: tiers } = useLeverageTiers(perpetual.symbol, hasLeverage);
  // A function rather than a text, because it has two uses: the form estimates with prices from
  // its last render, and the summary for the confirmation passes the values of the checked bot.
  return (values: StartValues) => {
    // `arbitrageSummary` relies on this: undefined makes it omit the leverage and the start price,
    // too.
    if (!hasLeverage) return undefined;
    // With 9000 invested at 2x, the margin is 9000 / 3 = 3000 and the short is worth 6000. Until
    // the tiers are loaded, there is no price to format.
    return liquidationIn(perpetual, toLiquidationPrice(tiers && liquidationOf(values, tiers.rows)), num);
  };
};

interface FieldsProps extends BotFormProps {
  perpetual: ExchangeSymbol;
  /** Names of the perpetual's coins in requests. */
  swap: { base: string; quote: string };
}

/** An arbitrage bot buys a coin (`symbol`) and shorts its perpetual, to earn the funding fees. */
const ArbitrageFields = (props: FieldsProps) => {
  const { kind, symbol, funds, start, perpetual, swap } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // `earnsCoin`: the perpetual is coin-margined, so its funding fees are paid in the coin.
  const variant = variantOf(kind);
  const [draft, setDraft] = useFormDraft(choices, () => draftOf(props));
  // Merges into the latest draft, not the rendered one, so two changes before the next render
  // don't undo each other.
  const updateDraft = (changes: Partial<ArbitrageDraft>) => setDraft((last) => ({ ...last, ...changes }));
  // `loss`: accepted loss in percent if the prices of the two markets differ at the start.
  const { invest, loss } = draft;
  // The draft keeps the leverage that the user chose, while this one is applied. They can differ,
  // and `ReplacedChoice` gets both.
  const availableLeverage = useAvailableLeverage(draft.leverage, perpetual.symbol);
  // A variant without leverage counts as 1x, whatever the draft or a copied bot says.
  const leverage = variant.hasLeverage ? availableLeverage : 1;
  const chooseLeverage = useLeverageSheet({
    leverage,
    symbol: perpetual.symbol,
    onChange: (selection) => updateDraft({ leverage: selection }),
  });

  const precision = investmentDecimals(symbol);
  // For estimates: the form doesn't render with each new price. `arbitrageBot` uses the latest prices.
  const prices = { spotPrice: usePriceAtRender(symbol), perpetualPrice: usePriceAtRender(perpetual) };
  // Both limits follow the applied leverage. At 2x, for example, 2 / 3 of each invested unit
  // becomes the position, and at 10x 10 / 11. The minimum is empty while a price that it needs is
  // unknown.
  const { minInvestment, maxInvestment } = useArbitrageLimits({
    variant,
    spot: symbol,
    perpetual,
    leverage,
    precision,
    ...prices,
  });
  const liquidationText = useLiquidationText(perpetual, variant.hasLeverage);
  const [isSubmitted, setSubmitted] = useState(false);
  // Shared by the field and by the check in `arbitrageBot`, so both use the same maximum and
  // decimals. The minimum is left out on purpose: it moves with the prices, and the check
  // calculates it again.
  const investmentLimits = { max: maxInvestment, coin: symbol.quoteDisplay, precision };

  const create = () => {
    // Stays true from the first press on, even if the start fails.
    setSubmitted(true);
    // The applied leverage replaces the chosen one here, so that the minimum, the request and the
    // summary match what the form shows.
    return start(
      arbitrageBot(
        { ...draft, leverage },
        { kind, symbol, funds, variant, perpetual, swap, investmentLimits, liquidationText },
      ),
    );
  };
  // The button has no text until the amount is positive, and waits until the balances are known.
  // Before an amount is entered, the liquidation price is estimated for the minimum investment.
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
                  ...prices,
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
        min={minInvestment}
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
  // For BTC and USDT this is "BTC.PERP/USDT" with `fsa`, but "USDT.PERP/BTC" with `cm_fsa`.
  const perpetualKey = variant.perpetualOf(symbol);
  const perpetual = useSymbolInfo(perpetualKey);
  const isMarketLoaded = useIsMarketLoaded(perpetualKey);
  // Undefined only for coin-margined arbitrage, if the coin or the quote isn't supported. Loading
  // can't change that, so the notice then appears without a wait for the market.
  const swap = variant.swapOf(symbol);
  // The fields are a component of their own, so their hooks can count on a perpetual that exists.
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
