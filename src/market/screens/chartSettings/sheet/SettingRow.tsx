/*
 * Lays out one setting per row: title, optional tip, and a control at the end. `SwitchRow` is the
 * same row with a switch as its control. Titles are message ids that are translated here.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VelkorSwitch } from '@/component/choice/VelkorSwitch';

interface RowProps {
  title: PlainMessageId;
  /** Shown after the title. */
  tip?: ReactNode;
  /** Control at the end of the row. */
  children: ReactNode;
}

/**
 * The empty view takes up the free width and so pushes the control to the end. A long title
 * shrinks and wraps, and at least 12 remain before the control.
 */
export const SettingRow = ({ title, tip, children }: RowProps) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text style={style.title}>{st(title)}</Text>
      {tip}
      <View style={style.space} />
      {children}
    </View>
  );
};

interface SwitchRowProps extends Omit<RowProps, 'children'> {
  value: boolean;
  onChange: (value: boolean) => void;
}

/**
 * The switch gets the title as its label, too, because the text beside it isn't linked to it for
 * screen readers.
 */
export const SwitchRow = ({ title, tip, value, onChange }: SwitchRowProps) => {
  const st = useStr();
  return (
    <SettingRow title={title} tip={tip}>
      <VelkorSwitch aria-label={st(title)} value={value} onValueChange={onChange} />
    </SettingRow>
  );
};

const styles = createStyles((t) => ({
  row: { minHeight: 48, flexDirection: 'row', alignItems: 'center' },
  title: { flexShrink: 1, ...font.body, color: t.accent },
  space: { flex: 1, minWidth: 12 },
}));
