import History from 'lucide-react-native/icons/history';
import { View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { FormScope } from '@/component/form/FormScope';
import { NavigationRight } from '@/component/header/navigationParts';
import { MaintenanceLocation } from '@/wallet/notices/maintenance';
import { useMaintenanceView } from '@/wallet/views/useMaintenanceView';
import { TransferForm } from './TransferForm';

/** Opens the list of past transfers. */
const TransferHeaderRightIcon = () => (
  <NavigationRight
    icon={<History size={20} color={useTheme().accent} />}
    label={useStr()('transfer_records')}
    onPress={() => navigate('TransferRecordPage')}
  />
);

/** Transfers coins between the futures account and the "bot account", which holds the coins for spot trading and bots. */
export default function TransferPage() {
  // `isOnTheWay`: the previous page waits for the coins.
  const { coin, from, isOnTheWay } = useParams('FutureAccountCoinTransfer') ?? {};
  const maintenance = useMaintenanceView(MaintenanceLocation.transfer);
  return (
    <SignedInPage title={useStr()('transfer_title')} right={<TransferHeaderRightIcon />}>
      <View style={{ padding: 16 }}>
        <FormScope>
          <TransferForm
            coin={coin}
            from={from}
            hidesBalanceLink={isOnTheWay}
            onTransferred={isOnTheWay ? goBack : undefined}
          />
        </FormScope>
      </View>
      {/* Below the form, so that a late notice doesn't move the fields. */}
      {maintenance}
    </SignedInPage>
  );
}
