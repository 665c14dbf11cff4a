import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import {
  chooseFunding,
  type Funding,
  isFundingFor,
  keyOfFunding,
  pairForFunding,
} from '../../../open/funding';
import { openWithFunding } from '../../../open/openWithFunding';
import { MultiRichOrderType } from '../../../propTrading/multiRich';

export const useFundingText = () => {
  const { $st, $num } = useTranslators();
  return (funding: Funding): string => {
    if (funding.source === 'own') return $st('one_click_own_money');
    if (funding.source === 'bonus') return $st('one_click_bonus', { amount: $num(funding.amount) });
    return $st(
      funding.kind === MultiRichOrderType.mock ? 'one_click_stage_practice' : 'one_click_stage_real',
    );
  };
};

interface Props {
  symbol: ExchangeSymbol;
  /** Nothing until it is known. */
  funding?: Funding;
  offered: readonly Funding[];
}

/** Whose money the position is opened with. Some pairs can't be traded with all of it. */
export const FundingMenu = ({ symbol, funding, offered }: Props) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const textOf = useFundingText();
  const choose = async (key: string) => {
    const next = offered.find((one) => keyOfFunding(one) === key);
    if (!next) return;
    if (next.source === 'stage') getTradeDependencyInstance().report('futures_marginmode_prop_trading_click');
    if (isFundingFor(next, symbol)) chooseFunding(next);
    else if (await openWithFunding(next, pairForFunding(next)))
      toast($st('one_click_other_pair', { money: textOf(next) }));
  };
  return (
    <SimpleDropDownSelector
      label={$st('one_click_paid_by')}
      value={funding && keyOfFunding(funding)}
      options={offered.map((one) => ({ value: keyOfFunding(one), label: textOf(one) }))}
      onSelect={(key) => void choose(key)}
      style={style.menu}
    />
  );
};

const styles = createStyles((t) => ({ menu: { borderRadius: 8, backgroundColor: t.fill } }));
