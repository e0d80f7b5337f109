/** A user's own web site, as typed: often without its beginning. Whatever else stands there becomes no other kind of link. */
export const siteAddress = (typed: string) => {
  const site = typed.trim();
  return /^https?:\/\//i.test(site) ? site : `https://${site}`;
};

/** A new mail to that address, and nothing else in it. */
export const mailAddress = (email: string) => `mailto:${encodeURIComponent(email.trim()).replaceAll('%40', '@')}`;
