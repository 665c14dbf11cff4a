import { map } from 'rxjs';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { useQuery } from '@/network/query/useQuery';
import { type Data, textOf } from '@/trade_api/orders/fields';
import { question } from '@/trade_api/requests';
import { useShareCodeList } from '../referrals/rebates';
import { avatarOf, packetsKey, packetUrl } from './packets';
import { isUnknownInvitation, reasonOf } from './refusals';

/** Whose an invitation code is. */
const codeOwner = (code: string) => ({
  key: [...packetsKey, 'codeOwner', code],
  ask: () =>
    question<Data>(packetUrl('invitation_code_owner'), { invitation_code: code }).pipe(
      map(({ sender_name, sender_avatar }) => ({
        code,
        sender_name: textOf(sender_name) ?? '',
        sender_avatar: avatarOf(sender_avatar),
      })),
    ),
  enabled: code !== '',
});

/** The owner of a code, or why there is none. An answer belongs to the code that it was asked for. */
export const useFetchCodeOwnerInfo = (code: string) => {
  const st = useStr();
  const { data: info, isLoading: loading, error } = useQuery(codeOwner(code));
  return {
    loading,
    info,
    problem: error ? reasonOf(st, error, { invitationCode: code }) : undefined,
    isWrong: isUnknownInvitation(error),
  };
};

/** The user's own invitation codes, the usual one first. */
export const useInvitationCodes = (): string[] => {
  const { referralCode } = useAccountInfo();
  const { shareCodeList = [] } = useShareCodeList();
  const codes = shareCodeList.map(({ share_code }) => share_code);
  return [...new Set([...(referralCode ? [referralCode] : []), ...codes])];
};
