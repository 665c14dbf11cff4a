import { useState } from 'react';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { payCardApi } from '@/card/requests';
import type { Approval, Card } from '@/card/terms';
import { CardPage } from '@/card/views/CardPage';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { useQuery } from '@/network/query/useQuery';
import { ApprovalRequest } from './ApprovalRequest';

/** Milliseconds between updates of an undecided payment. */
const pollInterval = 5000;

const ApprovalLoader = ({ card, id }: { card: Card; id: string }) => {
  const query = useQuery({
    ...payCardApi.getOOBDetailById(card.issuer, id),
    // Data from an earlier visit may be outdated.
    staleTime: 0,
    refetchInterval: (last) => (last && last.status !== 'PENDING' ? undefined : pollInterval),
  });
  const { data, error, isFetchedAfterMount } = query;
  const [decidedApproval, setDecided] = useState<Approval>();
  const approval = decidedApproval ?? data;
  if (!approval) return <PageLoadingOrError query={query} />;
  return (
    <ApprovalRequest
      card={card}
      approval={approval}
      isFresh={isFetchedAfterMount && !error}
      onDecided={setDecided}
    />
  );
};

/** A payment that the user can approve or reject until the shop's time limit. For cards of both issuers. */
export default function PayCardVisaVerifyCommit() {
  const st = useStr();
  const { card_id, id = '' } = useParams('PayCardVisaVerifyCommit') ?? {};
  return (
    <CardPage title={st('card_approval_title')} card_id={card_id}>
      {(card) => <ApprovalLoader key={id} card={card} id={id} />}
    </CardPage>
  );
}
