import { useState } from 'react';
import { Text, View } from 'react-native';
import type { Observable } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { UncontrolledCheckbox } from '@/component/choice/UncontrolledCheckbox';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { type AppSwitch, SetAppPreferences } from '@/order/choices/appPreferences';

interface Order {
  /** Names the side. */
  title: string;
  side: 'BUY' | 'SELL';
  /** What the order does, in words, where its figures alone could be misread. */
  note?: string;
  rows: readonly { title: string; value: string }[];
  /** What sends it. */
  yes: string;
  /** The choice by which users are asked. The sheet can turn it off. */
  preference: AppSwitch;
}

interface Props extends Order {
  onCancel: () => void;
  onConfirm: () => void;
}

const ConfirmOrder = ({ title, side, note, rows, yes, preference, onCancel, onConfirm }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const [isEnough, setEnough] = useState(false);
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        {
          text: yes,
          style: side === 'BUY' ? style.buy : style.sell,
          onPress: () => {
            if (isEnough) SetAppPreferences(preference, false);
            onConfirm();
          },
        },
      ]}
    >
      {note !== undefined && <Text style={style.note}>{note}</Text>}
      <ParamsList data={rows} />
      <View style={style.tick}>
        <UncontrolledCheckbox label={st('dont_show_dialog')} onChange={setEnough} />
      </View>
    </SheetFrame>
  );
};

/** Says what will be sent. Only a yes sends it. */
export const confirmOrder = (order: Order): Observable<boolean> =>
  ask<boolean>(
    inSheet(),
    ({ answer, leave }) => <ConfirmOrder {...order} onCancel={leave} onConfirm={answer(true)} />,
    { ifLeft: false, kind: 'confirmOrder' },
  );

const styles = createStyles((t) => ({
  note: { ...font.body, color: t.secondary, marginBottom: 8 },
  tick: { marginTop: 8 },
  // What happens needs more words than what doesn't.
  buy: { flex: 2, backgroundColor: t.c_increase_1 },
  sell: { flex: 2, backgroundColor: t.c_decrease_1 },
}));
