import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButtonType } from '@/component/button/VButton';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';
import type { ChosenFees } from '@/onchain/operations/choices';
import { useChosenFees } from '@/onchain/operations/chosenFees';
import type { GasFees, GasOptionType } from '@/onchain/records/operations';
import { FeeChoice } from '@/onchain/views/operations/FeeChoice';

interface Props {
  /** Fees of the pending transaction. If its record has none, current fees are offered unchanged. */
  replacedFees?: GasFees;
  gasLimit: string;
  opType: 'speedUp' | 'cancel';
  onConfirmPress: (fees: ChosenFees) => void;
  onCancelPress: () => void;
}

const titles = { speedUp: 'onchain_speed_up', cancel: 'onchain_cancel' } as const;
/** Buttons that close the sheet. "Cancel" would be ambiguous below the title "Cancel it". */
const closeTexts = { speedUp: 'button_cancel', cancel: 'onchain_not_now' } as const;

/** Selects the fees to replace a pending transaction. All options are higher than the fees of that transaction. */
export const WalletOperationFeeSheet = (props: Props) => {
  const { replacedFees, gasLimit, opType, onConfirmPress, onCancelPress } = props;
  const st = useStr();
  const style = useStyle(styles);
  const [type, setType] = useState<GasOptionType>('medium');
  const fees = useChosenFees(type, gasLimit, replacedFees);
  return (
    <SheetFrame
      title={st(titles[opType])}
      onClose={onCancelPress}
      actions={[
        { text: st(closeTexts[opType]), type: VButtonType.default, onPress: onCancelPress },
        { text: st('word_continue'), disabled: !fees, onPress: () => fees && onConfirmPress(fees) },
      ]}
    >
      <View style={style.title}>
        <DottedUnderlineText
          value={st('onchain_new_fee')}
          tip={st('onchain_new_fee_tip')}
          textStyle={style.titleText}
        />
      </View>
      <FeeChoice
        gasLimit={gasLimit}
        chosen={type}
        onChoose={(option) => setType(option.type)}
        replacedFees={replacedFees}
      />
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  title: { minHeight: 32, justifyContent: 'center' },
  titleText: { ...font.label, fontWeight: '600', color: t.accent },
}));
