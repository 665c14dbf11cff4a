import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type AppSwitch, SetAppPreferences } from '@/order/choices/appPreferences';

interface Order {
  /** Includes the side. */
  title: string;
  side: 'BUY' | 'SELL';
  /** Explains the order in words if its numbers alone could be misread. */
  note?: string;
  rows: readonly { title: string; value: string }[];
  /** Label of the button that sends the order. */
  yes: string;
  /** Preference that the user can turn off here, to skip further confirmations. The caller checks it. */
  preference: AppSwitch;
}

interface Props extends Order {
  onCancel: () => void;
  onConfirm: () => void;
}

const ConfirmOrder = ({ title, side, note, rows, yes, preference, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [isConfirmationDisabled, setConfirmationDisabled] = useState(false);
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: yes,
          style: side === 'BUY' ? style.buy : style.sell,
          onPress: () => {
            if (isConfirmationDisabled) SetAppPreferences(preference, false);
            onConfirm();
          },
        },
      ]}
    >
      {note !== undefined && <Text style={style.note}>{note}</Text>}
      <ParamsList data={rows} />
      <View style={style.checkbox}>
        <UncontrolledCheckbox label={st('dont_show_dialog')} onChange={setConfirmationDisabled} />
      </View>
    </SheetFrame>
  );
};

/** Shows what will be sent, and emits whether the user confirms it. */
export const confirmOrder = (order: Order): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ answerWith, close }) => <ConfirmOrder {...order} onCancel={close} onConfirm={answerWith(true)} />,
    // `kind`: a newer confirmation replaces this one.
    { answerIfClosed: false, kind: 'confirmOrder' },
  );

const styles = createStyles((t) => ({
  note: { ...font.body, color: t.secondary, marginBottom: 8 },
  checkbox: { marginTop: 8 },
  buy: { backgroundColor: t.c_increase_1 },
  sell: { backgroundColor: t.c_decrease_1 },
}));
