import type { ComponentProps } from 'react';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { DualProduct } from '@/earn/dual/terms';
import { PayoutComparison } from '@/earn/screens/dual/PayoutComparison';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/** `below` and `above` are the payouts at prices below and above the strike price, `price` is the current market price. */
interface Props extends Pick<ComponentProps<typeof PayoutComparison>, 'below' | 'above' | 'price'> {
  product: DualProduct;
  /** False if the money is paid out after the first investment. */
  isReinvesting: boolean;
  /** The leader of a copied bot gets a part of the payout. */
  isCopy: boolean;
}

/** End and possible payouts of a new bot's first investment. */
export const BotPayoutComparison = ({ product, isReinvesting, isCopy, ...payouts }: Props) => {
  const { st, date } = useDualTexts();
  const style = useStyle(styles);
  // Otherwise, the bot invests the payout again, or the leader gets a part of it. The text then says what the bot has.
  const isPaidToUser = !isReinvesting && !isCopy;
  return (
    <>
      <Text style={style.note}>
        {st(isPaidToUser ? 'dual_ends_on' : 'dual_bot_has_on', {
          date: date(product.expire_time),
        })}
      </Text>
      <PayoutComparison
        type={product.dual_type}
        strike={product.strike}
        isReinvesting={isReinvesting}
        {...payouts}
      />
    </>
  );
};

const styles = createStyles((t) => ({ note: { ...font.body, color: t.secondary } }));
