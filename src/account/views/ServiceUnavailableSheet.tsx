import { Text } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';

/** Explains that the exchange isn't available in the user's region. */
export default function ServiceUnavailableSheet({ onClose }: { onClose: () => void }) {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SheetContentWrap
      title={st('service_unavailable_title')}
      content={
        <>
          <Text style={style.text}>{st('service_unavailable_text')}</Text>
          <Text style={style.regions}>{st('service_unavailable_regions')}</Text>
        </>
      }
      cancelButton={st('service_unavailable_help')}
      onCancel={() => {
        onClose();
        navigate('CustomSupport');
      }}
      confirmButton={st('got_it_title')}
      onConfirm={onClose}
    />
  );
}

const styles = createStyles((t) => ({
  text: { ...font.large, color: t.accent },
  regions: { marginTop: 12, ...font.label, color: t.secondary },
}));
