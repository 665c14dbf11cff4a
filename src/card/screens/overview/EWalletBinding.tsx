import SmartphoneNfc from 'lucide-react-native/icons/smartphone-nfc';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { FramedLink } from '@/component/row/FramedLink';
import { getHostConfig } from '@/network/host/HostConfigManager';

/** Link to instructions for paying with the phone. Each language has its own address in the texts. */
export const EWalletBinding = () => {
  const st = useStr();
  const title = st('visa_e_wallet_binding_link');
  const url = `${getHostConfig().webHost}/${st('visa_e_wallet_binding_web_url')}`;
  return (
    <FramedLink
      icon={SmartphoneNfc}
      title={title}
      text={st('card_phone_wallet_text')}
      onPress={() => navigate('webview', { url, title })}
      style={{ marginHorizontal: 16 }}
    />
  );
};
