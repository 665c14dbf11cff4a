import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { useAppSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

interface Props {
  title: string;
  content: string;
  url: string;
}

/** Asks before a link leads out of the app. */
export default function OpenOutsideSheet({ title, content, url }: Props) {
  const st = useStr();
  const theme = useTheme();
  const sheet = useAppSheet();
  return (
    <SheetContentWrap
      theme={theme}
      title={title}
      content={content}
      cancelButton={st('discard_title')}
      onCancel={sheet.dismissAll}
      confirmButton={st('confirm_title')}
      onConfirm={() => {
        sheet.dismissAll();
        navigate('link', { url });
      }}
    />
  );
}
