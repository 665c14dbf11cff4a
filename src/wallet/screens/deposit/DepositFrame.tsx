import Headset from 'lucide-react-native/icons/headset';
import History from 'lucide-react-native/icons/history';
import { type ReactNode, useEffect } from 'react';
import { Text, View } from 'react-native';
import { enableDW_Trade, enableDWTradeNeedKYCLevel } from '@/account/kyc/kycRules';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { MainButton } from '@/component/button/MainButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Drawing } from '@/component/view/Drawing';
import { MaintenanceLocation } from '../../notices/maintenance';
import { useMaintenanceView } from '../../views/useMaintenanceView';

/** Whether the user must verify their identity before coins may come in. What isn't known yet holds nobody. */
const useDepositKycIntercept = (): boolean => {
  const account = useAccountInfo();
  const kycData = useKycData();
  const isMissing = !kycData;
  useEffect(() => {
    if (isMissing) refreshKycData({ origin: 'deposit' });
  }, [isMissing]);
  return kycData !== undefined && !enableDW_Trade(account, kycData);
};

/** What the user must do first. */
const IdentityFirst = () => {
  const st = useStr();
  const style = useStyle(styles);
  const level = enableDWTradeNeedKYCLevel(useAccountInfo(), useKycData());
  return (
    <View style={style.first}>
      <View style={style.firstDrawing}>
        <Drawing name="person" />
      </View>
      <Text role="heading" style={style.firstTitle}>
        {st('deposit_identity_title')}
      </Text>
      <Text style={style.firstText}>{st('KYC_permission_failed', { level })}</Text>
      <MainButton
        title={st('account_kyc_go_certify')}
        onPress={() => navigate('KYC_LEVEL_ONE_APPLY', { shouldLevel: level })}
      />
    </View>
  );
};

interface Props {
  title: string;
  /** The one that is deposited. */
  coin?: string;
  /** The header has a way to support. */
  hasSupport?: boolean;
  children: ReactNode;
}

const Content = ({ coin, children }: Pick<Props, 'coin' | 'children'>) => {
  const maintenance = useMaintenanceView(MaintenanceLocation.deposit, coin);
  if (useDepositKycIntercept()) return <IdentityFirst />;
  return (
    <>
      {maintenance}
      {children}
    </>
  );
};

/** A page about deposits, for those who may deposit. */
export const DepositFrame = ({ title, coin, hasSupport = false, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <SignedInPage
      title={title}
      right={
        <View style={style.icons}>
          {hasSupport && (
            <TouchableOpacity
              aria-label={st('dw_warning_contact')}
              onPress={() => navigate('CustomSupport')}
              style={style.icon}
            >
              <Headset size={20} color={accent} />
            </TouchableOpacity>
          )}
          <TouchableOpacity
            aria-label={st('deposit_history')}
            onPress={() => navigate('dwHistory')}
            style={style.icon}
          >
            <History size={20} color={accent} />
          </TouchableOpacity>
        </View>
      }
    >
      <Content coin={coin}>{children}</Content>
    </SignedInPage>
  );
};

const styles = createStyles((t) => ({
  icons: { flexDirection: 'row', justifyContent: 'flex-end', paddingEnd: 6 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  first: { paddingHorizontal: 32, paddingTop: 44, gap: 8 },
  firstDrawing: { alignItems: 'center' },
  firstTitle: { fontSize: 20, lineHeight: 28, fontWeight: '600', color: t.accent, textAlign: 'center' },
  firstText: { marginBottom: 16, fontSize: 14, lineHeight: 20, color: t.secondary, textAlign: 'center' },
}));
