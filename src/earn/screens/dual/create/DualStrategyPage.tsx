import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { usePageGoBack } from '@/base/route/usePageGoBack';
import { useParams } from '@/base/route/useParams';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { showExplanation } from '@/component/alert/showExplanation';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { useDualAutoSupportsCoins as useSupportedPairs } from '@/earn/dual/products/supportedCoins';
import { strategies } from '@/earn/dual/strategies/strategies';
import { DualCoinType } from '@/earn/dual/terms';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { OfferedProducts } from './OfferedProducts';
import { PairChoice } from './PairChoice';
import { reportStep } from './reportSteps';
import { RiskLevels } from './RiskLevels';
import type { StrategyStart } from './routes';
import { StrategyFields } from './StrategyFields';
import { goals, kindLabels, kinds, startOfGoal } from './strategyForm';
import { StrategyStep } from './StrategyStep';
import { TargetPriceChart } from './TargetPriceChart';
import { useOffer } from './useOffer';
import { useStrategyForm } from './useStrategyForm';

/** Descriptions of one-time bots, which end with their first conversion, by the coin that they invest. */
const oneTimeBotTexts = {
  DUAL_BASE: 'dual_until_sold_text',
  DUAL_CURRENCY: 'dual_until_bought_text',
} as const;

const StrategyForm = (start: StrategyStart) => {
  const { st, nameOf, amountText } = useDualTexts();
  const style = useStyle(styles);
  const form = useStrategyForm(start);
  const { kind, side, pair, latestPrice, inputs, reinvests, copiedBot, copiedSettings } = form;
  const { changeForm, updateInputs } = form;
  const { isCycle } = strategies[kind];
  const pairWithSide = { ...pair, dual_type: side };
  const productSearch = useOffer(kind, pairWithSide, inputs, latestPrice);
  const { offer, selectedProduct } = productSearch;
  usePageGoBack(() =>
    reportStep('productsBack', selectedProduct && { kind, inputs, product: selectedProduct, reinvests }),
  );
  const oneTimeGoal = side === DualCoinType.base ? 'dual_goal_sell' : 'dual_goal_buy';
  // The user has kept all suggestions. They follow the market, so they can differ when the user repeats a request after a lost
  // response. It is still recognized as the same request, as it has this flag.
  const isProposed = !copiedBot && !form.enteredInputs && selectedProduct?.product_id === offer?.proposedId;

  return (
    <StrategyStep
      action={{
        text: st('dual_next'),
        disabled: !selectedProduct,
        onPress: () => {
          if (!selectedProduct) return;
          reportStep('productsNext', { kind, inputs, product: selectedProduct, reinvests });
          navigate('DualStrategyAmountPage', {
            kind,
            inputs,
            product: selectedProduct,
            reinvests,
            onReinvests: form.setReinvests,
            isProposed,
            // Id of the copied bot of another user, only while the form still has its strategy and pair.
            copyFrom: copiedBot && start.copyFrom,
          });
        },
      }}
    >
      <PairChoice pair={pair} price={latestPrice} onChoose={form.choosePair} />
      <TargetPriceChart
        {...{ pair, kind, side, inputs, price: latestPrice }}
        strike={selectedProduct?.strike}
      />
      <SliderTopBar
        items={goals.map((goal) => ({ title: st(goal) }))}
        index={goals.indexOf(isCycle ? 'dual_goal_both' : oneTimeGoal)}
        onSelected={(goal) => changeForm(startOfGoal(form, goal))}
      />
      <Text style={style.note}>
        {st(isCycle ? 'dual_cycle_does' : oneTimeBotTexts[side], {
          coin: nameOf(pair.base),
          currency: nameOf(pair.currency),
        })}
      </Text>
      <ChoicePills
        style={style.kinds}
        choices={kinds
          .filter((candidate) => strategies[candidate].isCycle === isCycle)
          .map((key) => ({ key, title: st(kindLabels[key]) }))}
        chosen={kind}
        onChoose={(newKind) => changeForm({ kind: newKind })}
      />
      <StrategyFields
        kind={kind}
        side={side}
        currency={pair.currency}
        inputs={inputs}
        onChange={updateInputs}
      />
      {kind === 'adv_cycle_buy' && <RiskLevels pair={pair} inputs={inputs} onChoose={updateInputs} />}
      {copiedSettings?.passedPrice && !inputs.highestPrice && (
        // The market is above the highest price of the copied bot, so that limit wasn't copied.
        <HorizontalTips
          text={st('max_price_over_target_price_tips', {
            amount: amountText(copiedSettings.passedPrice, pair.currency),
          })}
        />
      )}
      <View style={style.list}>
        <Text role="heading" style={style.heading}>
          {st('dual_begin_title')}
        </Text>
        <OfferedProducts {...{ kind, inputs, productSearch }} pair={pairWithSide} />
      </View>
    </StrategyStep>
  );
};

/**
 * First step of creating a bot that makes one dual investment after another: each buys or sells a coin at a fixed price if the
 * market has reached it at the end. The user selects the bot's strategy, and the product of its first investment.
 */
export default function DualStrategyPage() {
  const { st } = useDualTexts();
  const { accent } = useTheme();
  const start = useParams('DualStrategyPage');
  // Coins in a link are checked first, so the form waits for the supported ones.
  const { data, error, refetch } = useSupportedPairs();
  return (
    <SignedInPage
      title={st('dual_new_bot')}
      right={
        <TouchableOpacity
          role="button"
          aria-label={st('dual_bots_explained')}
          onPress={() =>
            showExplanation({ title: st('dual_bots_explained'), content: st('dual_bots_explained_text') })
          }
          style={{ padding: 14 }}
        >
          <CircleQuestionMark size={20} color={accent} />
        </TouchableOpacity>
      }
    >
      {data || !start?.base ? (
        <StrategyForm key={start?.from?.hm_order_id} {...start} />
      ) : (
        <PageLoadingOrError isLoading={!error} error={error} onRetry={refetch} />
      )}
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  kinds: { marginHorizontal: -16, marginTop: -8 },
  note: { ...font.body, color: t.secondary },
  list: { gap: 4, marginTop: 8 },
  heading: { ...font.large, fontWeight: '600', color: t.accent },
}));
