import Sparkles from 'lucide-react-native/icons/sparkles';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { LinkButton } from '@/component/form/LinkButton';
import { ParamsList } from '@/component/list/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { HorizontalTips } from '@/component/view/HorizontalTips';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { report } from '@/network/report/analytics';
import { useMovable } from '@/wallet/transfer/movable';
import { AmountField } from '@/wallet/views/AmountField';
import { depositAction } from '@/wallet/views/depositAction';
import { readAmount, unclearAmount } from '@/wallet/withdrawal/amount';
import type { DualActivity } from '../../../dual/DCMV2';
import { sideOf, toDecimalPlaces } from '../../../dual/figures';
import { investDual } from '../../../dual/orders/investDual';
import { DCFMTradingFormatterInvestError, isGone } from '../../../dual/orders/investErrors';
import { calculateDCFMReturn } from '../../../dual/orders/comesBack';
import { isUserFirstActivity } from '../../../dual/products/annualized';
import { useDualIndexPrice } from '../../../dual/products/indexPrices';
import { DualInvestTag, type DualProduct } from '../../../dual/terms';
import { amountProblem } from '../../../money/amountProblem';
import { earnInWork } from '../../../money/changeEarn';
import { Outcomes } from '../Outcomes';
import { TrialPromise } from '../trial/TrialPromise';
import { useDualWords } from '../useDualWords';
import { DualCoinFMPolyline } from './about/DualCoinFMPolyline';

interface Props {
  product: DualProduct;
  investTag: DualInvestTag;
  /** Lends the money. */
  activity?: DualActivity;
  onDone: () => void;
}

/** Puts money into a dual investment: how much, what can become of it, and the user's yes. */
export default function DCFMTrading({ product, investTag, activity, onDone }: Props) {
  const { $st, $num, rate, date, nameOf, money, title, about } = useDualWords();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const [text, setText] = useState('');
  const [isAgreed, setAgreed] = useState(false);
  const [isOver, setOver] = useState(false);
  const isBusy = useBusy(earnInWork(product.product_id));
  const { coin, decimals } = sideOf(product, product.dual_type);
  const price = useDualIndexPrice(product.base, product.quote)?.index;
  const available = useMovable('BOT_ACCOUNT', coin);
  const amount = activity?.invest_amount ?? readAmount(text);
  const [min, max] = [new SafeDecimal(product.invest_min), new SafeDecimal(product.invest_max ?? Infinity)];
  const event = investTag === DualInvestTag.dualCoin ? 'dual_invest' : 'covered_invest';

  const problemOf = () => {
    if (activity || isBusy || !text) return undefined;
    if (amount === undefined) return unclearAmount($st);
    if (available !== undefined && min.greaterThan(available)) return $st('not_enough_balance');
    const spendable = available === undefined ? undefined : new SafeDecimal(available);
    return amountProblem({ amount, limits: { min, max, available: spendable }, coin, decimals });
  };
  const problem = problemOf();
  const isSound = amount !== undefined && Number(amount) > 0 && !problem;
  const isKnown = activity !== undefined || available !== undefined;
  const needsMoney =
    !activity &&
    !isBusy &&
    available !== undefined &&
    (Number(available) === 0 || min.greaterThan(available));
  // What can be spent may be less by now: then the amount is asked for again.
  const isChecked = (isAgreed || activity !== undefined) && isSound;

  const tell = (end: End) => {
    if (end.end === 'refused' && isGone(end.error)) {
      const { base, strike } = product;
      report('dual_no_product', { base, strike, source: 'app' });
      setOver(true);
    } else if (end.end === 'refused') toast(DCFMTradingFormatterInvestError(end.error), 4000);
    else tellEnd($st('dual_invested', { amount: money(amount, coin) }))(end);
    // Who doesn't want the new rate chooses anew.
    if (end.end !== 'refused') onDone();
  };
  const goOn = () => {
    if (!isSound) return;
    report(`${event}_${isChecked ? 'confirm' : 'next'}`);
    if (isChecked) void investDual({ product, investTag, amount, activity }, tell);
    else setAgreed(true);
  };

  const explain = () => {
    onDone();
    navigate('DualIntroPage', { product_id: product.product_id, product });
  };

  if (isOver)
    return (
      <SheetFrame
        title={$st('dcfm_product_none_title')}
        actions={[{ text: $st('dcfm_product_invest_anew'), onPress: onDone }]}
      >
        {$st('dcfm_product_none_content', {
          coin: nameOf(coin),
          price: $num(product.strike),
          percent: rate(product.annualizedValue),
        })}
      </SheetFrame>
    );

  const { below, above } = calculateDCFMReturn(isSound ? amount : 0, product);
  const known = ({ coin: back, amount: sum }: typeof below) => ({
    coin: back,
    amount: isSound ? sum : undefined,
  });
  const invested = { title: $st('trade_investment'), value: amount && money(amount, coin) };
  return (
    <SheetFrame
      title={title(product)}
      onClose={onDone}
      actions={
        isChecked
          ? [
              ...(activity
                ? []
                : [{ text: $st('common_back'), disabled: isBusy, onPress: () => setAgreed(false) }]),
              {
                text: $st('earn_invest_amount', { amount: money(amount, coin) }),
                loading: isBusy,
                onPress: goOn,
              },
            ]
          : [
              needsMoney
                ? depositAction(nameOf(coin), 'dual')
                : { text: $st('dual_next'), disabled: !isSound || !isKnown, onPress: goOn },
            ]
      }
    >
      <View style={style.matter}>
        {!isChecked && !activity && <Text style={style.text}>{about(product)}</Text>}
        {isUserFirstActivity(product.extra) && (
          <HorizontalTips text={$st('dual_boost_title')} icon={<Sparkles size={16} color={secondary} />} />
        )}
        {activity && <TrialPromise activity={activity} product={product} />}
        {!isChecked && !activity && (
          <AmountField
            label={$st('trade_investment')}
            value={text}
            onChange={setText}
            coin={nameOf(coin)}
            most={
              available === undefined ? undefined : toDecimalPlaces(SafeDecimal.min(available, max), decimals)
            }
            problem={problem}
            hint={$st('earn_available', {
              amount: available === undefined ? '--' : money(available, coin),
            })}
          />
        )}
        {!activity && (
          <View style={style.ways}>
            <Text style={style.caption}>{$st('dual_ends_on', { date: date(product.expire_time) })}</Text>
            <Outcomes
              type={product.dual_type}
              strike={product.strike}
              below={known(below)}
              above={known(above)}
              price={price}
            />
          </View>
        )}
        <ParamsList
          skipsEmpty
          data={[
            ...(isChecked || activity ? [invested] : []),
            { title: $st('flexible_apr'), value: rate(product.annualizedValue) },
            ...(isChecked || activity
              ? []
              : [
                  {
                    title: $st('dual_range'),
                    value: $st('dual_range_value', { min: $num(min), max: money(max, coin) }),
                  },
                ]),
          ]}
        />
        {activity && <Text style={style.text}>{$st('dcfm_trial_fund_can_not_modify')}</Text>}
        {!activity &&
          (isChecked ? (
            <Text style={style.text}>{$st('dual_locked')}</Text>
          ) : (
            <>
              <DualCoinFMPolyline product={product} />
              <LinkButton text={$st('dual_intro_open')} onPress={explain} />
            </>
          ))}
      </View>
    </SheetFrame>
  );
}

const styles = createStyles((t) => ({
  matter: { gap: 16 },
  text: { fontSize: 14, lineHeight: 20, color: t.secondary },
  ways: { gap: 12 },
  caption: { fontSize: 14, lineHeight: 20, color: t.accent },
}));
