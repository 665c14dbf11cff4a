/*
 * Splits today's profit into a row for spot and one for everything elsewhere, both built by
 * `rowOf`.
 */
import { useStr } from '@/base/texts/translate';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { useTodayPnl } from '@/wallet/worth/today';

/** Today's profit by account. */
export default function TodayProfitSheet({ onDone }: { onDone: () => void }) {
  const st = useStr();
  const { valueText } = useAmountFormatters();
  // Without `parts`, both profits are undefined, but the sheet still has its two rows.
  const { spot, elsewhere } = useTodayPnl()?.parts ?? {};
  const rowOf = (title: string, profit?: string) => {
    // The fallback to 0 only affects the color; `valueText` gets the original `profit`.
    const profitValue = Number(profit ?? 0);
    const tone = profitValue < 0 ? ('fall' as const) : ('rise' as const);
    // For example, "-3.2" gives `fall` and "5" gives `rise`, while "0" or a missing profit gives
    // no tone.
    return {
      title,
      value: valueText(profit, { sign: 'always' }),
      tone: profitValue ? tone : undefined,
    };
  };
  return (
    <SheetFrame title={st('assets_today_utc')} onClose={onDone}>
      <ParamsList data={[rowOf(st('word_spot'), spot), rowOf(st('assets_today_elsewhere'), elsewhere)]} />
    </SheetFrame>
  );
}
