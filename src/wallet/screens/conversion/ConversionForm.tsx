/*
 * Takes an amount of one coin of a pair and converts it into the other coin. `useConversionAmount`
 * derives the balance, the price and the checked amount from the typed text and the direction, and
 * the form estimates the payout from them. A tap passes amount and price to `convertCoin`, whose
 * outcome goes to `report`: this shows the result, clears the field and informs the opener. With
 * an empty balance, a button for adding funds takes the place of the convert button.
 */
import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { clearIfUnchanged } from '@/change/clearIfUnchanged';
import { type ChangeOutcome, mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useChoice } from '@/component/form/FormScope';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { Card, CardItem } from '@/component/layout/Card';
import { appSheet } from '@/component/sheet/appSheet';
import { useAnnounceOnce } from '@/component/text/useAnnounceOnce';
import { SymbolMaintainUtils } from '@/market/catalogue/maintenance/SymbolMaintainUtils';
import { marketOrderPayout } from '@/market/depth/marketOrderPayout';
import { priceFormat } from '@/market/pair/priceFormat';
import { getGlobalQuotationSocketMgr } from '@/market/quotation/getGlobalQuotationSocketMgr';
import { isInnovativeSymbol } from '@/market/tags/innovativeSymbols';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { useTagRules } from '@/market/tags/useTagRules';
import {
  DeclarationConfirmCommonKey,
  useInnovativeSymbolDeclarationConfirm,
} from '@/market/views/declaration/useInnovativeSymbolDeclarationConfirm';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { changeSpotPageSymbol } from '@/order/tradePage';
import { useSpotFeeRate } from '@/spot/orders/fees';
import {
  type ConversionFormProps,
  conversionLockKey,
  type ConversionResult,
  convertCoin,
} from '@/wallet/conversion/conversion';
import { conversionDecimals } from '@/wallet/conversion/conversionLimits';
import { AmountField } from '@/wallet/views/AmountField';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { useFundingAction } from '@/wallet/views/useFundingAction';
import { useConversionAmount } from './useConversionAmount';

/**
 * The opener supplies the pair, the direction to start with and `onConverted`. A switch to another
 * pair is left to the opener too, since the form can only reverse its own.
 */
export interface ConversionProps extends ConversionFormProps {
  /** Opens the conversion for another pair if the balance is empty. */
  openConversion: (conversion: ConversionFormProps) => void;
}

/** Converts between the coins of a pair at the current price. */
export const ConversionForm = ({ symbol, onConverted, openConversion, ...props }: ConversionProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // `props.side` remains the direction that the opener asked for, while `side` is the current one.
  // `report` compares the two.
  const [side, setSide] = useChoice('side', props.side);
  const [text, setText] = useState('');
  const isBusy = useBusy(conversionLockKey);
  // `mayTrade` asks the user once to confirm the risks of new coins in the innovation zone.
  const mayTrade = useInnovativeSymbolDeclarationConfirm(DeclarationConfirmCommonKey);

  const { base, quote, baseDisplay, quoteDisplay } = symbol;
  // Affects only the alternatives that are offered after a slippage warning. The conversion itself
  // stays possible for such pairs.
  const isOneClickExcluded = MarketMenuNS.getSpotLiteRejectFlag(symbol.tags, useTagRules()) === '1';
  const isBuy = side === 'buy';
  // For ETH/USDT, a buy pays USDT and receives ETH, and a sell does the reverse. The codes in
  // `from` and `to` select number formats and the funding action, and the names below are for
  // display.
  const [from, to] = isBuy ? [quote, base] : [base, quote];
  const [fromName, toName] = isBuy ? [quoteDisplay, baseDisplay] : [baseDisplay, quoteDisplay];
  // `amount` is defined only if the text passes the checks, so the code below treats a defined
  // amount as ready to convert. It is cut to the decimals of the paid coin: with two decimals,
  // "1.239" is converted as "1.23", while the field keeps the typed text.
  const { available, needsFunds, price, areLimitsKnown, problem, amount } = useConversionAmount(
    symbol,
    side,
    text,
  );
  // The text is an amount of the coin paid so far. If it stayed, 100 USDT would turn into 100 ETH.
  const reverse = () => {
    setSide(isBuy ? 'sell' : 'buy');
    setText('');
  };
  // Hooks must run on every render, so the action is switched by `isActive` instead of being
  // called conditionally. It is active only if the balance is known to be zero and no conversion
  // is pending.
  const fundingAction = useFundingAction(from, {
    isActive: needsFunds,
    from: 'swap',
    // For the same pair, reversing the direction is enough.
    openConversion: (target) => (target.symbol.symbol === symbol.symbol ? reverse() : openConversion(target)),
  });
  // Conversions are market orders. The fee of these depends on the user's level, and differs for leveraged tokens.
  const fee = useSpotFeeRate(symbol);
  // Compared with undefined, because a fee of 0 is valid and must still give an estimate. Rounding
  // down never shows more than was calculated: with two payout decimals, 12.349 becomes 12.34.
  const received =
    amount !== undefined && price !== undefined && fee !== undefined
      ? marketOrderPayout({ isBuy, amount, price, feeRate: fee })
          .toDecimalPlaces(conversionDecimals(symbol, side).payout, SafeDecimal.ROUND_DOWN)
          .toFixed()
      : undefined;

  // Screen readers announce the result once per amount, not after each price change.
  const announcementProps = useAnnounceOnce(received && `${side} ${amount}`);

  // `side` and `text` are those of the render in which the user tapped, even if the form has
  // changed before the outcome arrives.
  const report = (outcome: ChangeOutcome<ConversionResult>) => {
    // Stays undefined unless the server has accepted the conversion. `reportOutcome` then gets no
    // success message, and `onConverted` isn't called.
    const converted = outcome.status === 'accepted' ? outcome.reply : undefined;
    reportOutcome(
      converted && {
        title: $st('swap_done_into', {
          amount: num(converted.received, balanceFormat(converted.received, to)),
          coin: toName,
        }),
        content: converted.partFill,
      },
    )(outcome);
    // Clears the form, so that a second tap can't repeat the conversion.
    if (mayHaveSucceeded(outcome)) setText(clearIfUnchanged(text));
    // The page behind needs the coin that it asked for, not the one of a reversed conversion.
    if (converted && side === props.side) onConverted?.(converted.received);
  };
  const convert = () => {
    // The button is already disabled in these cases, since `areLimitsKnown` requires a price. The
    // check also narrows both types for `convertCoin`.
    if (amount === undefined || price === undefined) return;
    // A true result means that the maintenance sheet is shown, so the conversion ends before any
    // request.
    if (SymbolMaintainUtils.showMaintainSheetIfNeed({ symbol, $st, isManualTrade: true })) return;
    // Amount and price are fixed at the tap, and later ticker updates don't alter them. The
    // declaration is passed only for pairs that count as innovative; for others it is undefined.
    void convertCoin({ base, quote, side, amount, price }, report, {
      declaration: isInnovativeSymbol(symbol) ? mayTrade(symbol) : undefined,
      alternatives: isOneClickExcluded ? ['limit'] : ['limit', 'oneClick'],
      // The user prefers another order type after the slippage warning.
      onAlternative: (alternative) => {
        // The form can itself be inside a sheet, which would otherwise cover the trade page.
        appSheet.dismissAll();
        // Stored before the pair is changed, so that the preference is already in place when the
        // trade page receives the pair.
        SetAppPreferences('spotOrderType', alternative === 'limit' ? 'LIMIT' : 'ONE_CLICK');
        // Keeps the pair and the direction. The typed amount isn't passed on.
        changeSpotPageSymbol({ base, quote }, isBuy ? 'BUY' : 'SELL');
      },
    });
  };

  // At most one of the two notices at the end is shown: the one about the limits requires a known
  // balance. An unknown balance doesn't count as empty, so the convert button stays visible but
  // disabled. The retry reconnects the quotation socket, because the limits can't be determined
  // without a price.
  return (
    <View style={style.form}>
      <UnansweredNotice lockKey={conversionLockKey} history="conversion" />
      <AmountField
        label={st('swap_pay')}
        value={text}
        onChange={setText}
        coin={fromName}
        maxAmount={available}
        problem={problem}
        hint={st('transfer_available', {
          amount: num(available, { ...balanceFormat(available, from), coin: fromName }),
        })}
      />
      <TouchableOpacity aria-label={st('swap_turn')} onPress={reverse} style={style.reverse}>
        <ArrowUpDown size={20} color={accent} />
      </TouchableOpacity>
      <View style={style.result}>
        <Text style={style.label}>{st('word_you_get_about')}</Text>
        <Text role="status" {...announcementProps} style={style.received}>
          {received === undefined
            ? `-- ${toName}`
            : num(received, { ...balanceFormat(received, to), coin: toName })}
        </Text>
      </View>
      <Card style={style.details}>
        <CardItem
          title={st('far_price_latest')}
          subTitle={price === undefined ? '--' : num(price, { ...priceFormat(symbol), coin: quoteDisplay })}
        />
        <CardItem
          title={st('word_fee')}
          subTitle={fee === undefined ? '--' : num(fee, { style: 'percent' })}
        />
      </Card>
      {needsFunds ? (
        <VButton type={VButtonType.primary} {...fundingAction} />
      ) : (
        <VButton
          type={VButtonType.primary}
          text={
            amount === undefined
              ? st('swap_button')
              : st('swap_button_amount', { amount: num(amount, { of: from }), coin: fromName })
          }
          loading={isBusy}
          // The fee isn't required: it may stay unknown, and doesn't affect the order.
          disabled={amount === undefined || available === undefined || !areLimitsKnown}
          onPress={convert}
        />
      )}
      {available === undefined && <BalanceUnknown />}
      {available !== undefined && !areLimitsKnown && (
        <MissingDataNotice
          text={st('swap_waits_price')}
          onRetry={() => getGlobalQuotationSocketMgr().reconnect()}
        />
      )}
    </View>
  );
};

/**
 * Half of 44 as the radius makes the button round. Digits of equal width keep the estimate from
 * shifting sideways with each price change.
 */
const styles = createStyles((t) => ({
  form: { gap: 12 },
  reverse: {
    width: 44,
    height: 44,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: t.fill,
  },
  result: { gap: 4 },
  label: { ...font.label, color: t.secondary },
  received: {
    ...font.title,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  details: { backgroundColor: t.fill },
}));
