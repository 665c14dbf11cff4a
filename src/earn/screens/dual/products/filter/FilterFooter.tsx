import { useStr } from '@/base/texts/translate';
import { ButtonRow } from '@/component/button/ButtonRow';

interface Props {
  /** Undefined while unknown: the filter can't be confirmed then. */
  productsNumber?: number;
  resetPress: () => void;
  confirmPress: () => void;
}

/** Buttons of a filter panel. The main one shows the number of matching products. */
export const FilterFooter = ({ productsNumber: number, resetPress, confirmPress }: Props) => {
  const st = useStr();
  return (
    <ButtonRow
      actions={[
        { text: st('reset'), onPress: resetPress },
        {
          text: number === undefined ? st('trade_enter') : st('view_dual_products', { number }),
          disabled: !number,
          onPress: confirmPress,
        },
      ]}
    />
  );
};
