import { type ReactElement, useEffect } from 'react';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { StackBottomSheetType, useAppSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useIsUnderKoreanRules } from '../../travelRule/travelRule';

/** Shows a sheet to those for whom Korea's rules hold. The caller keeps both values stable. */
export const useTravelRuleAction = (content: ReactElement, beforePresent?: () => void) => {
  const sheet = useAppSheet();
  const isConcerned = useIsUnderKoreanRules();
  useEffect(() => {
    if (!isConcerned) return;
    beforePresent?.();
    sheet.present(StackBottomSheetType.custom, content, ['50%'], { dismissOnPanDown: false });
  }, [isConcerned, content, beforePresent, sheet]);
};

/** What to know before coins go to a Korean exchange. */
export const TravelRuleSheet = () => {
  const st = useStr();
  const sheet = useAppSheet();
  return (
    <SheetContentWrap
      theme={useTheme()}
      title={st('warning')}
      content={st('withdraw_to_korean_exchange_tips')}
      confirmButton={st('button_ok')}
      onConfirm={sheet.dismissAll}
    />
  );
};
