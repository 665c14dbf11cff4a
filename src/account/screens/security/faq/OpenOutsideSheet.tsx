/*
 * Content of a sheet that shows the texts it is given and navigates to `url` only when the user
 * confirms. It is the default export because `lazySheet` imports the module on demand.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

interface Props {
  title: string;
  content: string;
  url: string;
}

/** Asks for confirmation before opening an external link. */
export default function OpenOutsideSheet({ title, content, url }: Props) {
  const st = useStr();
  return (
    <SheetContentWrap
      title={title}
      content={content}
      cancelButton={st('discard_title')}
      onCancel={appSheet.dismissAll}
      confirmButton={st('confirm_title')}
      onConfirm={() => {
        // Cancelling does only this first step, so nothing is opened then.
        appSheet.dismissAll();
        navigate('link', { url });
      }}
    />
  );
}
