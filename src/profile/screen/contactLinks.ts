/** The address of a user's web site. Adds "https://" if it is missing, so that no other kind of link can open. */
export const siteAddress = (typed: string) => {
  const site = typed.trim();
  return /^https?:\/\//i.test(site) ? site : `https://${site}`;
};

/** A link that opens a new e-mail. The address is encoded, so that it can't add further recipients or a text. */
export const mailAddress = (email: string) => `mailto:${encodeURIComponent(email.trim()).replaceAll('%40', '@')}`;
