/** Something that was published on this phone, until the back end has it. */
export type Unsent<What extends object = object> = {
  id: string;
  kind: 'opinion' | 'edit' | 'share' | 'story' | 'picture' | 'comment';
  what: What;
  /** In ms. Till then it leaves by itself, afterwards only when the user says so again. */
  until: number;
  /** What the back end had just before it left. Absent: it surely has not arrived. */
  before?: string | number;
};
