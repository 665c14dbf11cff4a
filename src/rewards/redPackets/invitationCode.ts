import { map } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { defineRecord } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { sendQuery } from '@/network/request/requests';
import { useShareCodeList } from '@/rewards/referrals/rebates';
import { isUnknownInvitation, packetErrorText } from './packetErrors';
import { avatarField, packetsKey, packetUrl, userNameField } from './packets';

const readOwner = defineRecord({ sender_name: userNameField, sender_avatar: avatarField });

/** Loads the owner of an invitation code. */
const codeOwner = (code: string) => ({
  key: [...packetsKey, 'codeOwner', code],
  queryFn: () =>
    sendQuery(packetUrl('invitation_code_owner'), { invitation_code: code }).pipe(
      map((response) => ({ code, ...readOwner(response) })),
    ),
  enabled: code !== '',
});

/** The owner of a code, or the reason why there is none. */
export const useFetchCodeOwnerInfo = (code: string) => {
  const st = useStr();
  const { data: info, isLoading: loading, error } = useQuery(codeOwner(code));
  return {
    loading,
    info,
    problem: error ? packetErrorText(st, error, { invitationCode: code }) : undefined,
    /** The code doesn't exist. Other problems, such as a lost connection, say nothing about the code. */
    isCodeInvalid: isUnknownInvitation(error),
  };
};

/** The user's own invitation codes, the default one first. */
export const useInvitationCodes = (): string[] => {
  const { referralCode } = useAccountInfo();
  const { shareCodeList = [] } = useShareCodeList();
  const codes = shareCodeList.flatMap(({ share_code }) => share_code || []);
  return [...new Set([...(referralCode ? [referralCode] : []), ...codes])];
};
