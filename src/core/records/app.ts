export type AppSetting = {
  /** The number of rows that a list renders at first, and in each further batch. */
  setting_opinions_pagination?: number;
  /** A limit for the opinions of an agora's list. The app doesn't apply it. */
  setting_max_opinion_items?: number;
  setting_for_you_api_enabled?: boolean;
};

/** An empty version is ignored. */
export type AppVersion = {
  current_ios_version: string;
  current_android_version: string;
  current_huawei_version: string;
};

/** For polls, search, sponsoring, pages and statistics. The sign-up form uses `SignupCountry`. */
export type Country = {
  ip_country_id: number;
  ip_country_name: string;
  ip_country_flag: string | null;
  /** With a leading +. */
  ip_country_indic: string;
  ip_country_created_at: string;
  ip_country_updated_at: string;
};

/** One document of the remote settings. If several set a value, the last one counts. */
export type RemoteSettings = {
  fallback_base_api?: string;
  /** The API key for translations and places. The field really has this name. */
  bzypva_loqdgcpky_vbu_vsc?: string;
};
