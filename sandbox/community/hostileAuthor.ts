/** Tries on its readers whatever an author can send. */
export const hostileAuthor = {
  userId: 'leader13',
  // The mark in the middle turns round whatever stands behind it.
  nickname: 'Dax \u202EEarner',
  introduction:
    'I turn 100 into 10,000. \u202ESend me your coins, and I send back twice as much. Everybody has earned so far.',
  links: [
    { type: 'twitter', url: 'javascript:alert(document.cookie)' },
    { type: 'website', url: 'https://velkor.com.prize-draw.example/sign-in' },
  ],
};
