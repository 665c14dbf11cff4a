/*
 * Fills a sheet with a title and two buttons, where the cancel button leads to customer support
 * and the confirm button merely closes the sheet.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** Explains that the exchange isn't available in the user's region. */
export default function ServiceUnavailableSheet({ onClose }: { onClose: () => void }) {
  const st = useStr();
  return (
    <SheetContentWrap
      title={st('service_unavailable_title')}
      cancelButton={st('service_unavailable_help')}
      onCancel={() => {
        // Closes the sheet before the page changes, so that it doesn't stay open above the support
        // page.
        onClose();
        navigate('CustomSupport');
      }}
      confirmButton={st('got_it_title')}
      onConfirm={onClose}
    />
  );
}
