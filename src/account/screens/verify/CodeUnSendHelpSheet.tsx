/*
 * Renders a fixed help text with a single button, which closes the sheets through the handle from
 * `useAppSheet`. It takes no props, so the text is the same for each account and code type.
 */
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useAppSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** What to do when a code does not arrive. */
export const CodeUnSendHelpSheet = () => {
  const st = useStr();
  const theme = useTheme();
  const sheet = useAppSheet();
  return (
    <SheetContentWrap
      theme={theme}
      title={st('two_step_verify_code_unable_receive')}
      content={st('two_step_verify_code_unable_receive_des')}
      confirmButton={st('got_it_title')}
      onConfirm={sheet.dismissAll}
    />
  );
};
