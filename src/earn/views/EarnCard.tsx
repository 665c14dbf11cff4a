import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { Card } from '@/component/layout/Card';
import { TagView } from '@/component/text/TagView';
import { baseOf } from '@/earn/products/attributes';
import { earnKinds } from '@/earn/products/earnKinds';
import type { EarnBalance, EarnProduct, StakingModuleTag } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { termText } from './termText';
import { useHideBalance } from './useHideBalance';
import { YearlyRateText } from './YearlyRateText';

interface Props {
  /** Kind of the product. */
  tag: StakingModuleTag;
  product: EarnProduct;
  /** The user's yearly rate, as a fraction. */
  rate: SafeDecimal | undefined;
  /** The user's holding. Undefined if there is none. */
  holding?: EarnBalance;
  /** The holding failed to load, so it reads "--" instead of nothing. */
  isHoldingUnknown?: boolean;
  /** Badge of the active coupon. It has its own action, so it is outside the button that opens the product. */
  coupon?: ReactNode;
  /** Label next to the product's name, such as "New users". */
  badge?: string;
  /** Whether nothing can be invested now. The text `fund_not_sold_out` reads "Sold out", despite its id. */
  isSoldOut?: boolean;
  onPress: () => void;
  /** Main button, if tapping the card isn't enough. */
  button?: { title: string; onPress: () => void };
  /** Further content for some kinds of products. */
  children?: ReactNode;
}

/** A product in a list, with its rate, its term and the user's holding. */
export const EarnCard = (props: Props) => {
  const { tag, product, holding, coupon, badge, onPress, button, children } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  const investedAmount = new SafeDecimal(holding?.amount ?? 0);
  // `NaN` if the server sent no amount, which reads "--". Holdings of 0 are left out.
  const isHoldingShown = props.isHoldingUnknown || investedAmount.isNaN() || investedAmount.greaterThan(0);
  const amountText = () => {
    if (props.isHoldingUnknown) return '--';
    return isHidden
      ? HIDDEN_TEXT
      : num(investedAmount, { ...balanceFormat(investedAmount, product.coin), coin });
  };
  return (
    <Card isFramed>
      {coupon}
      <TouchableOpacity role="button" onPress={onPress} style={style.head}>
        <IconCoinMarket
          // Arbitrage products are named after a pair, and show its base coin.
          target={baseOf(product) ?? product.coin}
          size={32}
        />
        <View style={style.words}>
          <View style={style.title}>
            <Text style={style.name}>{earnKinds[tag].hasNamedProducts ? product.product_name : coin}</Text>
            {badge !== undefined && <TagView>{badge}</TagView>}
            {props.isSoldOut && <TagView>{st('fund_not_sold_out')}</TagView>}
          </View>
          <Text style={style.line}>{termText(product, { st, num })}</Text>
          {isHoldingShown && (
            <Text style={style.line}>{st('earn_card_holding', { amount: amountText() })}</Text>
          )}
        </View>
        <YearlyRateText rate={props.rate} />
      </TouchableOpacity>
      {children}
      {button && <VButton type={VButtonType.primary} text={button.title} onPress={button.onPress} />}
    </Card>
  );
};

const styles = createStyles((t) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  title: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8, rowGap: 4 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  line: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
