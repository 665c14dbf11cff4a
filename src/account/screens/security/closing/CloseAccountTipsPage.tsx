import { useNavigation } from '@react-navigation/native';
import UserRoundX from 'lucide-react-native/icons/user-round-x';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { firstValueFrom } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useSession } from '@/account/verification/useSession';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { RoundIcon } from '@/account/views/RoundIcon';
import { usePageActive } from '@/base/activity/usePageActive';
import { goBack } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { appSheet } from '@/component/sheet/appSheet';
import { ErrorText } from '@/component/text/ErrorText';
import { toast } from '@/component/toast/toast';
import { useQuery } from '@/network/query/useQuery';
import { closeAccount } from './closeAccount';
import { OpenBalancesSheet } from './OpenBalancesSheet';
import { type OpenBalance, queryOpenBalances } from './queryOpenBalances';

/** Open balances of the account. Reloaded whenever `isActive` becomes true, as the user may have transferred them meanwhile. */
const useOpenBalances = (isActive: boolean, locale: string) => {
  const { data, isError, isFetching, refetch } = useQuery({
    key: ['heldBalances', locale],
    queryFn: () => queryOpenBalances(locale),
    staleTime: 0,
    enabled: isActive,
  });
  // Ignore cached data after an error: closing an account is irreversible.
  return {
    openBalances: isError ? undefined : data,
    hasFailed: isError,
    isLoading: isFetching,
    reload: () => void refetch(),
  };
};

/**
 * Coins without a price may be impossible to sell or withdraw, so users can give them up. They have to withdraw all other money
 * first, or wait for it.
 */
const preventsClosing = (balances: readonly OpenBalance[]) => balances.some(({ isUnpriced }) => !isUnpriced);

/** Explains the consequences of closing the account, and what must be done first. */
export default function CloseAccountTipsPage() {
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  const navigation = useNavigation();
  const replaceSession = useSession();
  const [isClosing, setClosing] = useState(false);
  const account = useAccountInfo();
  const isActive = usePageActive();
  const { openBalances, hasFailed, isLoading, reload } = useOpenBalances(
    isActive && account.userId !== undefined,
    locale,
  );
  const tips = [
    st('close_account_tip_empty'),
    st('close_account_tip_bots'),
    st('close_account_tip_history'),
    st('close_account_tip_final'),
  ];

  /**
   * Loads the balances again, as money can have arrived since. Returns a function that shows why the account can't be closed,
   * or undefined if it can. `acceptedLosses`: the balances that the user agreed to lose with the account.
   */
  const findObstacle = async (acceptedLosses: readonly OpenBalance[]) => {
    const balances = await firstValueFrom(queryOpenBalances(locale)).catch(() => undefined);
    const isAcceptedLoss = ({ id, value, isUnpriced }: OpenBalance) =>
      isUnpriced && acceptedLosses.some((balance) => balance.id === id && balance.value === value);
    if (balances?.every(isAcceptedLoss)) return undefined;
    return () => {
      reload();
      if (balances) showOpenBalances(balances);
      else toast(st('close_account_held_failed'));
    };
  };
  /** Asks for verification codes and a final confirmation. Checks the balances before, and again before the request is sent. */
  const close = async (acceptedLosses: readonly OpenBalance[]) => {
    setClosing(true);
    const showObstacle = await findObstacle(acceptedLosses);
    const hasUserLeft = !navigation.isFocused();
    if (hasUserLeft || showObstacle) {
      setClosing(false);
      if (!hasUserLeft) showObstacle?.();
      return;
    }
    replaceSession(
      closeAccount(account, {
        onEnd: () => setClosing(false),
        findObstacle: () => findObstacle(acceptedLosses),
      }),
    );
  };
  const showOpenBalances = (balances: readonly OpenBalance[]) =>
    appSheet.push({
      content: (
        <OpenBalancesSheet
          openBalances={balances}
          onGiveUp={preventsClosing(balances) ? undefined : () => void close(balances)}
        />
      ),
    });
  const proceed = () => {
    if (openBalances?.length) showOpenBalances(openBalances);
    else void close([]);
  };
  const isBlocked = openBalances !== undefined && preventsClosing(openBalances);

  return (
    <AccountFormPage
      title={st('close_account')}
      footer={
        isBlocked ? (
          <VButton
            text={st('close_account_see_held')}
            onPress={() => showOpenBalances(openBalances)}
            style={style.balancesButton}
            textStyle={style.balancesButtonText}
          />
        ) : (
          <View style={style.buttons}>
            <VButton
              text={st(hasFailed ? 'common_try_again' : 'close_account_confirm')}
              loading={isClosing || isLoading || (!openBalances && !hasFailed)}
              onPress={hasFailed ? reload : proceed}
              style={style.closeButton}
              textStyle={style.closeButtonText}
            />
            <VButton
              type={VButtonType.primary}
              text={st('close_account_stay')}
              onPress={goBack}
              style={style.stayButton}
            />
          </View>
        )
      }
    >
      <View style={style.content}>
        <View style={style.picture}>
          <RoundIcon icon={UserRoundX} size={136} />
        </View>
        <Text role="heading" style={style.title}>
          {st(isBlocked ? 'close_account_not_yet' : 'close_account_before')}
        </Text>
        <View role="list" style={style.tips}>
          {tips.map((tip) => (
            <View key={tip} role="listitem" style={style.tip}>
              <View style={style.bullet} />
              <Text style={style.text}>{tip}</Text>
            </View>
          ))}
        </View>
        {hasFailed && <ErrorText style={style.failure}>{st('close_account_held_failed')}</ErrorText>}
      </View>
    </AccountFormPage>
  );
}

const styles = createStyles((t) => ({
  // Adds up with the page's own padding of 16.
  content: { gap: 24, paddingHorizontal: 14 },
  picture: { alignItems: 'center', paddingTop: 16 },
  title: { ...font.title, fontWeight: '700', color: t.accent },
  tips: { gap: 12 },
  tip: { flexDirection: 'row', gap: 12 },
  bullet: { width: 6, height: 6, marginTop: 8, borderRadius: 3, backgroundColor: t.secondarySub },
  text: { flex: 1, ...font.large, color: t.accent },
  failure: { ...font.body, color: t.error },
  buttons: { flexDirection: 'row', gap: 12 },
  closeButton: { maxWidth: '50%', borderRadius: 24, backgroundColor: `${t.velkor}1F` },
  closeButtonText: { color: t.link },
  stayButton: { flex: 1, borderRadius: 24 },
  balancesButton: {
    alignSelf: 'center',
    minHeight: 46,
    paddingHorizontal: 32,
    borderRadius: 23,
    backgroundColor: t.night,
  },
  balancesButtonText: { fontWeight: '700', color: t.whiteFont },
}));
