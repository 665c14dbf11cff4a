/*
 * Words the end of a bot's first investment by `goesOn`: the bot has the payout on that date, or
 * the investment simply ends then. `Outcomes` below gets the same flag, so text and payouts can't
 * disagree.
 */
import type { ComponentProps } from 'react';
import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { DualProduct } from '@/earn/dual/terms';
import { Outcomes } from '@/earn/screens/dual/Outcomes';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';

/**
 * The payout props borrow their types from `Outcomes` and are passed through unchanged, so a
 * change to them there also applies to callers of this component.
 */
interface Props extends Pick<ComponentProps<typeof Outcomes>, 'below' | 'above' | 'price'> {
  product: DualProduct;
  /** Whether the bot reinvests any payout. */
  goesOn: boolean;
}

/** End and possible payouts of a new bot's first investment. */
export const BotOutcomes = ({ product, goesOn, ...payouts }: Props) => {
  const { st, date } = useDualTexts();
  const style = useStyle(styles);
  return (
    <>
      <Text style={style.note}>
        {st(goesOn ? 'dual_bot_has_on' : 'dual_ends_on', { date: date(product.expire_time) })}
      </Text>
      <Outcomes type={product.dual_type} strike={product.strike} goesOn={goesOn} {...payouts} />
    </>
  );
};

const styles = createStyles((t) => ({ note: { ...font.body, color: t.secondary } }));
