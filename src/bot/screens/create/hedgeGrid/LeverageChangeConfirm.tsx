import { useStr } from '@/base/texts/translate';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';

interface Props {
  trend: HedgeSide;
  onConfirm: () => void;
  onCancel: () => void;
}

/** How much a grid takes depends on its leverage: with another one, its investment has to be typed anew. */
export const LeverageChangeConfirm = ({ trend, onConfirm, onCancel }: Props) => {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('hedge_grid_leverage_change_title')}
      content={st('hedge_grid_leverage_change_content', { trend })}
      cancelButton={st('button_cancel')}
      onCancel={onCancel}
      confirmButton={st('trade_enter')}
      onConfirm={onConfirm}
    />
  );
};
