import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { CustomOrderSide } from '@/order/terms';

const sides: readonly CustomOrderSide[] = ['BUY', 'SELL'];

interface Props {
  value: CustomOrderSide;
  onChange: (side: CustomOrderSide) => void;
  /** Names of the sides, buy first. */
  titles: readonly string[];
}

/** Selects the side of the next order. */
export const BuySellBar = ({ value, onChange, titles }: Props) => (
  <SliderTopBar
    items={titles.map((title) => ({ title }))}
    index={sides.indexOf(value)}
    onSelected={(index) => onChange(sides[index] ?? 'BUY')}
  />
);
