/*
 * Shows a short explanation in a sheet, one paragraph for each text key, with a button that closes
 * it.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/**
 * Shown in this order. Each key also serves as the React key, so a text may not be listed twice.
 */
const lines = ['one_click_explained_money', 'one_click_explained_rest'] as const;

const Explanation = ({ onClose }: { onClose: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SheetFrame
      title={st('one_click_explained_title')}
      onClose={onClose}
      actions={[{ text: st('got_it_title'), onPress: onClose }]}
    >
      <View style={style.lines}>
        {lines.map((line) => (
          <Text key={line} style={style.line}>
            {st(line)}
          </Text>
        ))}
      </View>
    </SheetFrame>
  );
};

/** Explains how one-click positions differ from manual ones. */
export const openExplanation = () => {
  // `close` is used inside its own initialiser. That works because the arrow function reads it
  // when the user closes the sheet, after `openSheet` has returned.
  const close = openSheet(<Explanation onClose={() => close()} />);
};

const styles = createStyles((t) => ({
  lines: { gap: 12 },
  line: { ...font.body, color: t.secondary },
}));
