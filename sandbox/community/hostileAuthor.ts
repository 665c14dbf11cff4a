// Describes a hostile author of the simulated community.

/** Author whose profile contains hostile content, to test how the app handles it. */
export const hostileAuthor = {
  userId: 'leader13',
  // The control character reverses the text after it.
  nickname: 'Dax \u202EEarner',
  introduction:
    'I turn 100 into 10,000. \u202ESend me your coins, and I send back twice as much. Everybody has earned so far.',
  links: [
    { type: 'twitter', url: 'javascript:alert(document.cookie)' },
    { type: 'website', url: 'https://velkor.com.prize-draw.example/sign-in' },
  ],
};
