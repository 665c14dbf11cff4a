import { useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import type { RouteParams } from '@/base/route/params';
import { useParams } from '@/base/route/useParams';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useUnanswered } from '@/change/recovery/unanswered';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { DraftScope } from '@/component/form/useFieldDraft';
import { dualInvestmentEvents } from '@/earn/dual/dualInvestmentEvents';
import { investedCoinOf, toDecimalPlaces } from '@/earn/dual/figures';
import { calculateDCFMReturn as payoutsOfAmount } from '@/earn/dual/orders/payouts';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { investmentLimits } from '@/earn/dual/products/productRules';
import { useInvestLimit } from '@/earn/dual/strategies/confirmation';
import { canInvestOnce } from '@/earn/dual/strategies/createOrder';
import { dualBotDedupeKeyOf, dualBotLockKey, isSingleSale } from '@/earn/dual/strategies/startDualBot';
import { DualCoinType } from '@/earn/dual/terms';
import { amountProblem } from '@/earn/money/amountProblem';
import { AmountWithSlider } from '@/earn/screens/dual/AmountWithSlider';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';
import { BotPayoutComparison } from './BotPayoutComparison';
import { CurrencyChoice } from './CurrencyChoice';
import { NothingChosen } from './NothingChosen';
import { reportsOf } from './reports';
import { StrategyStep } from './StrategyStep';

// A dual investment invests one coin of a pair. At its end, the user gets that coin back with interest, or the other coin if the
// market price has reached the strike price. A dual bot repeats such investments.

const AmountStep = ({ kind, inputs, ...initialChoice }: RouteParams['DualStrategyAmountPage']) => {
  const { st, title, rate, nameOf, balanceText } = useDualTexts();
  const style = useStyle(styles);
  const [product, setProduct] = useState(initialChoice.product);
  const [reinvests, setReinvests] = useState(initialChoice.reinvests);
  const [typedText, setTypedText] = useState('');
  const price = useDualIndexPrice(product.base, product.quote)?.index;
  const { base, currency, dual_type, annualizedValue } = product;
  /** The base coin is invested, and sold if the market price reaches the strike price. Otherwise, the quote coin buys it. */
  const isSale = dual_type === DualCoinType.base;
  const { coin, decimals } = investedCoinOf(product, dual_type);
  // The spot account, despite the name.
  const available = useTransferableAmount('BOT_ACCOUNT', coin);
  const amount = parseTypedAmount(typedText);
  const { min, max: productMax } = investmentLimits(product);
  const max = SafeDecimal.min(productMax, useInvestLimit(kind, product, coin));

  const choiceOf = (parsedAmount: string) => ({
    kind,
    inputs,
    product,
    amount: parsedAmount,
    reinvests,
    isProposed: initialChoice.isProposed,
    copyFrom: initialChoice.copyFrom,
  });
  // Whether the user has sent the same choice before, and the response was lost. That request may have used the balance, so limits
  // aren't checked: the user can submit again, and the app finds out whether it has succeeded.
  const isUnanswered = useUnanswered(dualBotLockKey, amount && dualBotDedupeKeyOf(choiceOf(amount)));

  const problemOf = () => {
    if (isUnanswered || !typedText) return undefined;
    if (amount === undefined) return unclearNumberText(st);
    if (available !== undefined && min.greaterThan(available)) return st('not_enough_balance');
    const spendable = available === undefined ? undefined : new SafeDecimal(available);
    return amountProblem({ amount, limits: { min, max, available: spendable }, coin, decimals });
  };
  const problem = problemOf();
  const isValid = amount !== undefined && Number(amount) > 0 && !problem;
  // Payouts for a final price below and above the strike price. Without a valid amount, only their coins are known.
  const { below, above } = isValid
    ? payoutsOfAmount(amount, product)
    : { below: { coin: base }, above: { coin: currency } };

  /** Called when the user selects another quote coin (`currency`), for which there is the same product. */
  const replaceProduct = (newProduct: typeof product) => {
    setTypedText('');
    setProduct(newProduct);
  };
  const openNextStep = () => {
    if (!isValid) return;
    if (kind === 'adv_cycle_buy') dualInvestmentEvents.reportBCBotAdvInvestNext();
    navigate('DualStrategyConfirmPage', choiceOf(amount));
  };
  // Selects the quote coin (`currency`). Shown beside the amount if that coin is invested, or else in a row of its own.
  const currencyChoice = <CurrencyChoice product={product} onFound={replaceProduct} />;
  return (
    <StrategyStep
      action={{ text: st('dual_next'), disabled: !isValid || available === undefined, onPress: openNextStep }}
    >
      <View>
        <Text role="heading" style={style.title}>
          {title(product)}
        </Text>
        <Text style={style.note}>{st('dual_rate_yearly', { rate: rate(annualizedValue) })}</Text>
      </View>
      {/* After a reload, the field restores its text only for the same product. */}
      <DraftScope value={product.product_id}>
        <AmountWithSlider
          decimals={decimals}
          label={st('trade_investment')}
          value={typedText}
          onChange={setTypedText}
          coin={isSale ? nameOf(coin) : currencyChoice}
          maxAmount={
            available === undefined ? undefined : toDecimalPlaces(SafeDecimal.min(available, max), decimals)
          }
          problem={problem}
          hint={st('earn_available', { amount: balanceText(available, coin) })}
        />
      </DraftScope>
      {available === undefined && <BalanceUnknown />}
      {isSale && (
        <View style={style.row}>
          <Text style={style.label}>{st('dual_sold_for')}</Text>
          {currencyChoice}
        </View>
      )}
      <View style={style.payouts}>
        <BotPayoutComparison
          product={product}
          below={below}
          above={above}
          price={price}
          isReinvesting={reinvests}
          // The leader of a copied bot gets a share of the profit, except if the user's choice is a single sale: this is a plain
          // investment instead of a bot.
          isCopy={initialChoice.copyFrom !== undefined && !isSingleSale({ kind, product, reinvests })}
        />
      </View>
      {canInvestOnce(kind) && (
        <NamedSwitch
          title={st('dual_again_title')}
          value={reinvests}
          onChange={(isOn) => {
            reportsOf(kind, product).reinvest?.(isOn);
            setReinvests(isOn);
            // Keeps the setting if the user goes back and selects another product.
            initialChoice.onReinvests?.(isOn);
          }}
        />
      )}
    </StrategyStep>
  );
};

/** Second step of creating a bot: the amount, and the possible payouts. */
export default function DualStrategyAmountPage() {
  const { st } = useDualTexts();
  const choice = useParams('DualStrategyAmountPage') ?? {};
  const { kind, inputs, product, reinvests = true } = choice;
  return (
    <SignedInPage title={st('dual_amount_title')}>
      {kind && inputs && product ? (
        <AmountStep key={product.product_id} {...choice} {...{ kind, inputs, product, reinvests }} />
      ) : (
        <NothingChosen />
      )}
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  title: { ...font.title, fontWeight: '600', color: t.accent },
  note: { ...font.body, color: t.secondary },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  label: { ...font.body, color: t.accentSub },
  payouts: { gap: 12, marginTop: 8 },
}));
