import { useEffect, useState } from 'react';
import { switchMap, timer } from 'rxjs';
import { getMemeInfoFromAddress, type MemeInfo } from './coinInformation';

interface Answer {
  loading: boolean;
  data?: readonly MemeInfo[];
  error?: unknown;
}

const shortestAddress = 20;
const typingPause = 500;
const nothing: Answer = { loading: false };

/** Finds meme coins by their contract's address while it is typed. */
export const useMemeSearchFromAddress = ({ address }: { address: string }): Answer => {
  const [last, setLast] = useState({ address: '', answer: nothing });
  const isAddress = address.length >= shortestAddress;

  useEffect(() => {
    if (!isAddress) return undefined;
    const request = timer(typingPause)
      .pipe(switchMap(() => getMemeInfoFromAddress({ contract_address: address })))
      .subscribe({
        next: (data) => setLast({ address, answer: { loading: false, data } }),
        error: (error: unknown) => setLast({ address, answer: { loading: false, error } }),
      });
    return () => request.unsubscribe();
  }, [address, isAddress]);

  if (!isAddress) return nothing;
  // The coin of another contract is no answer to this one: it would open at a tap.
  return last.address === address ? last.answer : { loading: true };
};
